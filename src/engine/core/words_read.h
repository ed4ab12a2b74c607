#pragma once
// The words of content files as they are read: whose they are decides whether they are translated, and from them comes the
// list of all terms.
#include <string_view>

#include "engine/core/signal.h"

namespace talmo {

struct WordsRead {
    std::string_view term, english, file;
    int line;
    static Signal<const WordsRead&>& Event();
};

// Words read while one lives stand in its file.
class WordsFile {
public:
    explicit WordsFile(std::string_view file);
    ~WordsFile();
    WordsFile(const WordsFile&) = delete;

    const std::string_view name;
    const bool isTranslated;

private:
    const WordsFile* before_;
};

}  // namespace talmo
