/*
 * Reads the maintenance notice from a JSON body and checks which bodies are refused.
 */
#include "schema/runtime/MaintenanceBody.h"

#include <gtest/gtest.h>

using namespace k7n;

TEST(MaintenanceBody, NeedsAllFiveMembers)
{
    // Ends after a comma, so each ending below completes the object.
    const std::string start =
        R"({"Status": 30000, "MaintenanceFunction": 257, "StartTime": "2024-01-31T10:00:00", )";
    // Both ways of writing a date are accepted, and an unknown member is passed over.
    const MaintenanceOutParam notice =
        ReadMaintenanceBody(start + R"("EndTime": "2024/01/31 12:30:00", "NoticeId": 300, "More": []})");
    EXPECT_EQ(notice.Status, ErrorStatusCode::UnderServerMaintenance);
    EXPECT_EQ(notice.MaintenanceFunction, ApiFunctionCode::Base);
    EXPECT_EQ(notice.EndTime, engine::DateTime::FromDate(2024, 1, 31, 12, 30));
    EXPECT_EQ(notice.NoticeId, NoticeId{300});

    // Fails in turn on a missing, mistyped, fractional, unreadable or overflowing member, then on
    // JSON that breaks off.
    for (const char* end :
         {R"("EndTime": "2024-01-31"})", R"("EndTime": "2024-01-31", "NoticeId": "300"})",
          R"("EndTime": "2024-01-31", "NoticeId": 1.5})", R"("EndTime": "soon", "NoticeId": 1})",
          R"("EndTime": 5, "NoticeId": 1})", R"("EndTime": "2024-01-31", "NoticeId": 2147483648})", ""})
        EXPECT_THROW(ReadMaintenanceBody(start + end), std::runtime_error) << end;
}
