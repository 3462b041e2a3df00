#pragma once

#include <stdexcept>
#include <string>

namespace engine::codec {

/// Why bytes could not be read. Nothing of a failed document is kept.
class Error : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// The data ends inside a value, or a count promises more values than there are bytes.
class NotEnoughBytes final : public Error
{
public:
    using Error::Error;
};

/// A value of another kind stands where the document needs this one.
class InvalidCode final : public Error
{
public:
    using Error::Error;
};

/// A number doesn't fit its place.
class Overflow final : public Error
{
public:
    using Error::Error;
};

/// Values are nested deeper than any real document.
class TooDeep final : public Error
{
public:
    using Error::Error;
};

/// The kinds are right, but the value can't be: a pair of three, a date outside the calendar.
class InvalidData final : public Error
{
public:
    using Error::Error;
};

class DuplicateKey final : public Error
{
public:
    using Error::Error;
};

/// A compressed block is broken, or claims a length that it can't have.
class InvalidCompression final : public Error
{
public:
    using Error::Error;
};

} // namespace engine::codec
