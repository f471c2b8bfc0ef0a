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

# Runs a command that has much to say; its words are shown only when it fails.
quietly() {
    mkdir -p build
    "$@" > build/setup.log 2>&1 || {
        tail -30 build/setup.log >&2
        return 1
    }
}

# Whether a step was done with these very files: stamped NAME FILE...
stamped() {
    [ "$(cat "build/$1.stamp" 2> /dev/null)" = "$(cat "${@:2}" | sha256sum)" ]
}
stamp() {
    mkdir -p build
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
            stop "packages could not be installed: $missing"
    fi
    stamp packages tools/packages.txt
}

install_art_packages() {
    [ -d content/node_modules ] && stamped art content/package-lock.json && return
    say "Fetching pictures and fonts"
    quietly npm ci --prefix content --ignore-scripts --no-audit --no-fund ||
        stop "npm could not fetch the packages of content/package.json"
    stamp art content/package-lock.json
}

# build FOLDER TYPE SANITIZE TARGET...
build() {
    local folder=build/$1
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
