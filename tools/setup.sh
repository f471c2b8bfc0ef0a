# What ./play and ./test share: brings packages, programs and the data folder up to date. To be sourced from the
# top folder. Everything is quick when nothing has changed.

say() {
    echo "$*"
}

stop() {
    echo "Stopped: $*" >&2
    exit 1
}

# as_root COMMAND...
as_root() {
    if [ "$(id -u)" = 0 ]; then
        "$@"
    else
        sudo "$@"
    fi
}

# Runs a command that has much to say; its words are shown only when it fails for another reason than a missing
# network.
quietly() {
    "$@" > build/setup.log 2>&1 || {
        without_network || tail -30 build/setup.log >&2
        return 1
    }
}

# Whether the last command that ran quietly has failed because nobody answered.
without_network() {
    grep -q -e EAI_AGAIN -e ENOTFOUND -e ENETUNREACH -e EHOSTUNREACH -e ECONNREFUSED -e ETIMEDOUT \
        -e 'failure resolving' -e 'Could not resolve' -e 'Could not connect' build/setup.log
}

# cannot_fetch WHAT
cannot_fetch() {
    without_network && stop "no network: $1 must be fetched once. Connect this machine, then start again."
    stop "$1 could not be fetched"
}

# Two builds in one folder would spoil each other: the second one waits until the first has called `unlock`.
lock() {
    { mkdir -p build && exec 8> build/lock; } 2> /dev/null || stop "this folder can't be written: $PWD"
    command -v flock > /dev/null || return
    flock -n 8 || {
        say "Waiting for another build in this folder"
        flock 8
    }
}
unlock() {
    exec 8>&-
}

# Whether a step was done with these very files: stamped NAME FILE...
stamped() {
    [ "$(cat "build/$1.stamp" 2> /dev/null)" = "$(cat "${@:2}" | sha256sum)" ]
}
stamp() {
    cat "${@:2}" | sha256sum > "build/$1.stamp"
}

install_system_packages() {
    stamped packages tools/packages.txt && return
    if ! command -v apt-get > /dev/null; then
        say "This system has no apt; the build needs what tools/packages.txt lists."
        return
    fi
    local wanted missing
    wanted=$(grep -v '^#' tools/packages.txt)
    command -v npm > /dev/null || wanted="$wanted nodejs npm"
    missing=$(comm -23 <(tr -s ' \n' '\n\n' <<< "$wanted" | sort -u) \
        <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u) | xargs)
    if [ -n "$missing" ]; then
        if [ "$(id -u)" != 0 ] && ! command -v sudo > /dev/null; then
            stop "these packages are missing, and there is no sudo to install them: $missing"
        fi
        say "Installing packages: $missing"
        quietly as_root apt-get update || say "The lists of packages could not be refreshed."
        # shellcheck disable=SC2086
        quietly as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends $missing ||
            cannot_fetch "these packages"
    fi
    stamp packages tools/packages.txt
}

install_art_packages() {
    [ -d content/node_modules ] && stamped art content/package-lock.json && return
    say "Fetching pictures and fonts"
    quietly npm ci --prefix content --ignore-scripts --include=dev --no-audit --no-fund --fetch-retries 2 \
        --fetch-retry-mintimeout 1000 --fetch-retry-maxtimeout 3000 ||
        cannot_fetch "the packages of content/package.json"
    stamp art content/package-lock.json
}

# build FOLDER TYPE SANITIZE TARGET...
build() {
    local folder=build/$1
    # What was built under another name of this folder looks for its sources there.
    local home
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2> /dev/null)
    if [ -n "$home" ] && [ ! "$home" -ef . ]; then
        say "The folder has moved: building anew"
        rm -rf "$folder"
    fi
    if [ ! -f "$folder/build.ninja" ]; then
        quietly cmake -S . -B "$folder" -G Ninja -DCMAKE_BUILD_TYPE="$2" -DSANITIZE="$3" ||
            stop "the build could not be set up"
    fi
    cmake --build "$folder" --target "${@:4}" -- --quiet 2>&1 | grep -v -e '^ninja: no work to do' -e '^-- '
    [ "${PIPESTATUS[0]}" = 0 ] || stop "the build has failed"
}

make_data() {
    build/release/makedata content content/node_modules data || stop "the data folder could not be made"
}
