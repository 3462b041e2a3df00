#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

using Bytes = std::vector<std::uint8_t>;

/// A list that knows "none" from "empty", as the wire does. None iterates like an empty one. What once held
/// something, or made room for it, is empty and no longer none.
template <class T>
class List : public std::vector<T>
{
public:
    using Base = std::vector<T>;

    List() = default;
    List(std::nullptr_t) {}
    List(std::initializer_list<T> items) : Base(items), present(true) {}
    List(Base items) : Base(std::move(items)), present(true) {}
    template <class Iterator>
    List(Iterator first, Iterator last) : Base(first, last), present(true)
    {
    }
    List(const List& other) : Base(other), present(!other.IsNull()) {}
    List(List&& other) noexcept : Base(), present(!other.IsNull()) { Base::swap(other); }
    List& operator=(List other) noexcept
    {
        Base::swap(other);
        present = other.present;
        return *this;
    }
    ~List() = default;

    bool IsNull() const { return !present && this->capacity() == 0; }
    void clear()
    {
        Base::clear();
        present = true;
    }

    friend bool operator==(const List& a, const List& b)
    {
        return a.IsNull() == b.IsNull() && static_cast<const Base&>(a) == static_cast<const Base&>(b);
    }

private:
    bool present = false;
};

/// A UTF-8 text that knows "none" from "empty", as the wire does. None reads like an empty one.
class Text : public std::string
{
public:
    Text() = default;
    Text(std::nullptr_t) {}
    Text(const char* text) : std::string(text), present(true) {}
    Text(std::string_view text) : std::string(text), present(true) {}
    Text(std::string text) : std::string(std::move(text)), present(true) {}

    bool IsNull() const { return !present && empty(); }
    void clear()
    {
        std::string::clear();
        present = true;
    }

    friend bool operator==(const Text& a, const Text& b)
    {
        return a.IsNull() == b.IsNull() && std::string_view(a) == std::string_view(b);
    }
    friend bool operator==(const Text& a, const char* b) { return !a.IsNull() && std::string_view(a) == b; }

private:
    bool present = false;
};

[[noreturn]] void ThrowNoRecord();

/// A shared record: counted without atomics, for data that lives on one thread. The player's data, the
/// screens and the messages hold the very same object, so that an update reaches all of them.
template <class T>
class Shared
{
public:
    Shared() = default;
    Shared(std::nullptr_t) {}
    Shared(T value) : box(new Box{1, std::move(value)}) {}
    Shared(const Shared& other) : box(other.box)
    {
        if (box)
            ++box->count;
    }
    Shared(Shared&& other) noexcept : box(std::exchange(other.box, nullptr)) {}
    Shared& operator=(Shared other) noexcept
    {
        std::swap(box, other.box);
        return *this;
    }
    ~Shared()
    {
        if (box && --box->count == 0)
            delete box;
    }

    template <class... A>
    static Shared Make(A&&... arguments)
    {
        return Shared(T{std::forward<A>(arguments)...});
    }

    T* Get() const { return box ? &box->value : nullptr; }
    T* operator->() const { return &**this; }
    /// Throws when there is none: servers may leave out any record.
    T& operator*() const
    {
        if (!box)
            ThrowNoRecord();
        return box->value;
    }
    explicit operator bool() const { return box != nullptr; }
    /// The same object, not an equal one.
    friend bool operator==(const Shared& a, const Shared& b) { return a.box == b.box; }

private:
    struct Box
    {
        std::uint32_t count;
        T value;
    };
    Box* box = nullptr;
};

} // namespace engine
