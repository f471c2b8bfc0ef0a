// Digests and compression of byte buffers, and random numbers that nobody can guess.
#pragma once

#include <optional>
#include <span>
#include <string>

#include "platform/Transport.h"

std::string Md5(std::span<const uint8_t> bytes);  // 32 lower-case hexadecimal digits
std::string Md5(const std::string& text);

Bytes ZlibCompress(std::span<const uint8_t> bytes);
Bytes LzmaCompress(std::span<const uint8_t> bytes);
// A result longer than the limit is a failure.
std::optional<Bytes> LzmaDecompress(std::span<const uint8_t> bytes, size_t maxBytes);

uint32_t SystemRandom();  // from the operating system's source
