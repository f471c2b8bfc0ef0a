// Russian texts of before Unicode: one byte for each letter, after the code page Windows-1251.
#pragma once

#include <string>
#include <string_view>

std::string AnsiToUTF8(std::string_view bytes);
