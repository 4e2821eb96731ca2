/*
 * Reads a text file in which lines of names are followed by 16 rows of drawings side by side, and
 * writes a binary file of 68 bytes for each drawing. MakeCursors splits the file into blocks, and
 * ReadDrawing checks and packs one drawing. Errors are exceptions that gain the drawing's name on
 * the way to main, which turns them into exit code 1.
 */
#include <array>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <stdexcept>
#include <string>

// Converts the text drawings of the cursors to resources. Each contains 16 rows of black pixels, 16 rows of
// opaque pixels, and the row and column of the hot spot, in big-endian order.

namespace {

constexpr size_t kSide = 16;
/// The distance between the left edges of adjacent drawings
constexpr size_t kPitch = 20;

using Record = std::array<uint8_t, 68>;
constexpr size_t kMask = 32;
constexpr size_t kHotSpot = 64;

/// Reads one of several drawings that are side by side.
Record ReadDrawing(const std::array<std::string, kSide>& rows, size_t left)
{
    // Starts with zeros, so only set pixels and the low bytes of the hot spot need writing.
    Record record{};
    int hotSpots = 0;
    for (size_t y = 0; y < kSide; ++y) {
        if (rows[y].size() < left + kSide)
            throw std::runtime_error("a row is too short");
        for (size_t x = 0; x < kSide; ++x) {
            const char pixel = rows[y][left + x];
            // Each row takes two bytes, with the leftmost pixel in the highest bit: x = 10, y = 3
            // is byte 7, bit 0x20.
            const size_t byte = y * 2 + x / 8;
            const auto bit = uint8_t(0x80 >> x % 8);
            if (pixel == '#' || pixel == '@')
                record[byte] |= bit;
            if (pixel != '.' && pixel != ':')
                record[kMask + byte] |= bit;
            // These three mark the hot spot on a black, an opaque but not black, and a transparent
            // pixel.
            if (pixel == '@' || pixel == 'O' || pixel == ':') {
                ++hotSpots;
                record[kHotSpot + 1] = uint8_t(y);
                record[kHotSpot + 3] = uint8_t(x);
            } else if (pixel != '#' && pixel != 'o' && pixel != '.') {
                throw std::runtime_error(std::string("a pixel is drawn as ") + pixel);
            }
        }
    }
    if (hotSpots != 1)
        throw std::runtime_error("there must be one hot spot");
    return record;
}

void MakeCursors(const std::filesystem::path& drawings, const std::filesystem::path& folder)
{
    std::ifstream in(drawings);
    // Not failbit, because reaching the end of the file is how the loop stops.
    in.exceptions(std::ios::badbit);
    std::filesystem::create_directories(folder);
    for (std::string names; std::getline(in, names);) {
        // Only a line that starts with a digit begins a block. The cast keeps negative characters
        // away from isdigit.
        if (names.empty() || !std::isdigit(uint8_t(names[0])))
            continue;
        // Rows missing at the end of the file stay empty, and ReadDrawing rejects them as too
        // short.
        std::array<std::string, kSide> rows;
        for (std::string& row : rows)
            std::getline(in, row);
        for (size_t left = 0; left < names.size(); left += kPitch) {
            const std::string name = names.substr(left, kPitch);
            try {
                // Read before the file is opened, so a faulty drawing doesn't overwrite an earlier
                // result.
                const Record record = ReadDrawing(rows, left);
                std::ofstream out(folder / name.substr(0, name.find(' ')), std::ios::binary);
                // This also throws if opening has already failed.
                out.exceptions(std::ios::failbit | std::ios::badbit);
                out.write(reinterpret_cast<const char*>(record.data()), record.size());
                // Closed explicitly, because the destructor would hide an error in the final
                // write.
                out.close();
            } catch (const std::exception& error) {
                throw std::runtime_error(name + ": " + error.what());
            }
        }
    }
}

} // namespace

int main(int argc, char** argv)
{
    if (argc != 3) {
        std::cerr << "usage: MakeCursors drawings folder\n";
        return 2;
    }
    try {
        MakeCursors(argv[1], argv[2]);
    } catch (const std::exception& error) {
        std::cerr << argv[1] << ": " << error.what() << '\n';
        return 1;
    }
    return 0;
}
