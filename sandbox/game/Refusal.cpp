/*
 * Builds the answers to calls that aren't granted. RefusalAnswer and MaintenanceAnswer fill a
 * message and leave it to ErrorAnswer, which packs it as compressed MessagePack with status 400;
 * ClosedAnswer writes plain JSON with status 503.
 */
#include "sandbox/game/Refusal.h"

#include "engine/io/Json.h"
#include "schema/runtime/Document.h"

namespace k7n::sandbox {

namespace {

// The end is counted from the moment of each answer, so it moves along: a call at 23:30 is told
// 01:30, one at 23:40 is told 01:40.
constexpr auto MaintenanceLength = engine::TimeSpan::FromHours(2);

Answer ErrorAnswer(const IExceptionOutParam& error)
{
    return {400, MessagePackType, Encode(error, Compression::Lz4Block)};
}

} // namespace

Answer RefusalAnswer(ErrorStatusCode status, const std::string& reason)
{
    ErrorInformationOutParam error;
    error.Status = status;
    error.ExceptionInfo = ExceptionInfo{.ErrorName = EnumText(status), .ErrorMessage = reason};
    return ErrorAnswer(engine::Shared(error));
}

Answer MaintenanceAnswer(ApiFunctionCode function, engine::DateTime now)
{
    return ErrorAnswer(engine::Shared(MaintenanceOutParam{.Status = ErrorStatusCode::UnderServerMaintenance,
                                                          .MaintenanceFunction = function,
                                                          .StartTime = now,
                                                          .EndTime = now + MaintenanceLength}));
}

Answer ClosedAnswer(engine::DateTime now)
{
    const char* format = "yyyy-MM-ddTHH:mm:ss";
    // The field names repeat those of MaintenanceOutParam by hand. The status goes out as a
    // number, and the times as text down to the second, without a zone.
    const engine::Json json{{"Status", static_cast<int>(ErrorStatusCode::UnderServerMaintenance)},
                            {"MaintenanceFunction", 0},
                            {"StartTime", now.Format(format)},
                            {"EndTime", (now + MaintenanceLength).Format(format)},
                            {"NoticeId", 0}};
    const std::string text = json.dump();
    return {503, "application/json; charset=utf-8", engine::Bytes(text.begin(), text.end())};
}

} // namespace k7n::sandbox
