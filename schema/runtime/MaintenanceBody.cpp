/*
 * Turns the body of a maintenance answer into a record. The body has to be an object, and each
 * member passes through `Integer` or `Time`, which end in `Fail` when it is missing or of the
 * wrong kind. So the record comes back whole or not at all.
 */
#include "schema/runtime/MaintenanceBody.h"

#include "engine/io/Json.h"

#include <optional>

namespace k7n {

namespace {

[[noreturn]] void Fail(const char* name, const char* wanted)
{
    throw std::runtime_error(std::string("the maintenance notice has no ") + wanted + " \"" + name + "\"");
}

std::int32_t Integer(const engine::Json& body, const char* name)
{
    // A missing member stands as null, which is no integer, so it fails like one of the wrong
    // type.
    const engine::Json& value = body.contains(name) ? body[name] : engine::Json();
    // Unsigned values are tested first, since 18446744073709551615 would turn into -1 when read as
    // signed and pass the lower bound.
    if (!value.is_number_integer() ||
        (value.is_number_unsigned() && value.get<std::uint64_t>() > INT32_MAX) ||
        value.get<std::int64_t>() < INT32_MIN)
        Fail(name, "integer");
    return value.get<std::int32_t>();
}

engine::DateTime Time(const engine::Json& body, const char* name)
{
    const engine::Json& value = body.contains(name) ? body[name] : engine::Json();
    const auto time =
        value.is_string() ? engine::DateTime::Parse(value.get_ref<const std::string&>()) : std::nullopt;
    if (!time)
        Fail(name, "time");
    return *time;
}

} // namespace

MaintenanceOutParam ReadMaintenanceBody(std::string_view json)
{
    const engine::Json body = engine::ParseJson(json, "the maintenance notice");
    if (!body.is_object())
        throw std::runtime_error("the maintenance notice is not an object");
    return {.Status = static_cast<ErrorStatusCode>(Integer(body, "Status")),
            // Its low 8 bits are the function.
            .MaintenanceFunction = static_cast<ApiFunctionCode>(Integer(body, "MaintenanceFunction")),
            .StartTime = Time(body, "StartTime"),
            .EndTime = Time(body, "EndTime"),
            .NoticeId = static_cast<NoticeId>(Integer(body, "NoticeId"))};
}

} // namespace k7n
