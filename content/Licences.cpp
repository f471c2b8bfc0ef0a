// What others have made goes into the data folder in copies; their licences ask to go along.
#include "Builder.h"
#include "Files.h"

namespace {

constexpr struct {
    const char *package, *text;
} kLicences[] = {
    {"@fontsource/nunito", "packages/@fontsource/nunito/LICENSE"},
    // The package of the pictures has lost their licence; this one lists the same pictures, and has it.
    {"@lobehub/fluent-emoji-3d", "packages/fluentui-emoji-js/LICENSE"},
    {"musescore-general-soundfont-small", "/usr/share/doc/musescore-general-soundfont-small/copyright"},
};

}  // namespace

void AddLicences(ContentBuilder& builder) {
    for (const auto& row : kLicences) {
        const std::string file = std::string("licences/") + row.package + ".txt";
        builder.Add({{file}, {row.text}, [file, text = row.text](const ContentPaths& paths) {
                         WriteFile(paths.data / file, ReadFile(paths.Source(text)));
                     }});
    }
}
