/*
 * Converts descriptors to a string of bytes and back. Writer and Reader mirror each other: both go
 * through the fields in the same order, so a change to one needs the same change in the other.
 * Numbers are copied as they are in memory, and texts and vectors start with a 32-bit count. A
 * value starts with a byte that holds its index in the variant, so reordering the variant's types
 * changes the meaning of bytes that are already stored.
 */
#include "editor/Descriptors.h"

#include <cstring>
#include <type_traits>

namespace editor {

namespace {

/// The editor never nests descriptors more deeply than this, and reading deeper ones could overflow the
/// stack.
constexpr int kMaximumNesting = 50;

class Writer {
public:
    explicit Writer(std::string& out)
        : fOut(out)
    {
    }

    template <class Plain>
    requires std::is_trivially_copyable_v<Plain>
    void Write(const Plain& plain) { fOut.append(reinterpret_cast<const char*>(&plain), sizeof plain); }

    template <class Element> void Write(const std::vector<Element>& elements)
    {
        Write(uint32_t(elements.size()));
        for (const Element& element : elements)
            Write(element);
    }

    void Write(const std::string& text)
    {
        Write(uint32_t(text.size()));
        fOut += text;
    }

    // Written by field, this takes 12 bytes. The template would also copy the padding between the
    // fields, whose content is indeterminate.
    void Write(const UnitFloat& value)
    {
        Write(value.unit);
        Write(value.number);
    }
    void Write(const ClassName& value)
    {
        Write(value.name);
        Write(value.isGlobal);
    }
    void Write(const Alias& alias) { Write(alias.path); }
    void Write(const host::List& list) { Write(list.values); }
    void Write(const Object& object)
    {
        Write(object.name);
        Write(object.isGlobal);
        Write(object.values);
    }
    void Write(const host::Descriptor& descriptor)
    {
        Write(uint32_t(descriptor.entries.size()));
        for (const auto& [key, value] : descriptor.entries) {
            Write(key);
            Write(value);
        }
    }
    void Write(const Value& value)
    {
        // The integers 7 and 8 take 13 bytes: index 10, the count 2 in four bytes, then four bytes
        // for each number.
        Write(uint8_t(value.held.index()));
        std::visit([this](const auto& held) { Write(held); }, value.held);
    }

private:
    std::string& fOut;
};

/// Checks everything that it reads, and stops at the first error.
class Reader {
public:
    explicit Reader(std::string_view bytes)
        : fBytes(bytes)
    {
    }

    bool IsSound() const { return fIsSound; }
    bool IsAtEnd() const { return fBytes.empty(); }

    template <class Plain>
    requires std::is_trivially_copyable_v<Plain>
    void Read(Plain& plain)
    {
        // If too few bytes are left, the variable keeps its value, which is why callers set counts
        // and kinds to 0 first.
        if (Has(sizeof plain)) {
            std::memcpy(&plain, fBytes.data(), sizeof plain);
            fBytes.remove_prefix(sizeof plain);
        }
    }

    void Read(bool& flag)
    {
        // Copying a byte other than 0 or 1 straight into a bool would be undefined behaviour.
        uint8_t byte = 0;
        Read(byte);
        flag = byte != 0;
    }

    void Read(std::string& text)
    {
        uint32_t size = 0;
        Read(size);
        if (Has(size)) {
            text = fBytes.substr(0, size);
            fBytes.remove_prefix(size);
        }
    }

    template <class Element> void Read(std::vector<Element>& elements)
    {
        ReadElements([&] { Read(elements.emplace_back()); });
    }
    void Read(UnitFloat& value)
    {
        Read(value.unit);
        Read(value.number);
    }
    void Read(ClassName& value)
    {
        Read(value.name);
        Read(value.isGlobal);
    }
    void Read(Alias& alias) { Read(alias.path); }
    void Read(host::List& list) { Read(list.values); }
    void Read(Object& object)
    {
        Read(object.name);
        Read(object.isGlobal);
        Read(object.values);
    }
    void Read(host::Descriptor& descriptor)
    {
        ReadElements([&] {
            uint32_t key = 0;
            Read(key);
            Value value;
            Read(value);
            descriptor.Put(key, std::move(value));
        });
    }
    void Read(Value& value)
    {
        uint8_t kind = 0;
        Read(kind);
        // The depth is checked before ReadHeld can recurse. It counts the values that enclose each
        // other, not those side by side: the 50th level is read, the 51st fails.
        fIsSound = fIsSound && ++fDepth <= kMaximumNesting && ReadHeld(value, kind);
        --fDepth;
    }

private:
    bool Has(size_t count)
    {
        // Once false, this stays false, so all later reads do nothing.
        fIsSound = fIsSound && count <= fBytes.size();
        return fIsSound;
    }

    template <class ReadOne> void ReadElements(ReadOne readOne)
    {
        uint32_t count = 0;
        Read(count);
        // Memory isn't reserved for the count, which may be wrong. An element takes at least one
        // byte, so a count that is too high fails when the bytes run out.
        while (fIsSound && count-- > 0)
            readOne();
    }

    // Turns the number into a type by trying each index in turn. For 2, it puts a UnitFloat into
    // the variant and calls the matching Read; numbers past the last type return false.
    template <size_t kind = 0> bool ReadHeld(Value& value, size_t wanted)
    {
        if constexpr (kind == std::variant_size_v<decltype(value.held)>)
            return false;
        else if (kind == wanted) {
            Read(value.held.template emplace<kind>());
            return fIsSound;
        } else
            return ReadHeld<kind + 1>(value, wanted);
    }

    std::string_view fBytes;
    int fDepth = 0;
    bool fIsSound = true;
};

} // namespace

std::string Flatten(const host::Descriptor& descriptor)
{
    std::string bytes;
    Writer(bytes).Write(descriptor);
    return bytes;
}

bool Unflatten(std::string_view bytes, host::Descriptor& descriptor)
{
    Reader reader(bytes);
    reader.Read(descriptor);
    // Left-over bytes also count as an error. When this is false, the descriptor may already
    // contain some entries.
    return reader.IsSound() && reader.IsAtEnd();
}

} // namespace editor
