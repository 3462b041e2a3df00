/*
 * Asks whether to download, giving the size in the question, but first checks that the device has
 * room. If it hasn't, the error manager's pop-up takes the place of the question and this one
 * closes afterwards. Derived classes change the texts through the virtual ids.
 */
#include "client/windows/TitleDataDownloadPopup.h"

#include "client/assets/DownLoadUtil.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/Sound.h"
#include "engine/core/Log.h"
#include "engine/device/Phone.h"
#include "engine/text/Label.h"

#include <system_error>

namespace k7n::Title {

REGISTER_COMPONENT(TitleDataDownloadPopup, QuestionPopUp, titleText, downloadSizeText)

void TitleDataDownloadPopup::Open(float size, Action okAction, Action cancelAction, bool isBackGroundLoad)
{
    // Set before the check, because the way through ShowFailure closes this pop-up too.
    SetAnswers(std::move(okAction), std::move(cancelAction));
    try {
        CheckLackOfMemory(size);
    } catch (const std::system_error&) {
        // The pointer keeps the exception alive after this handler has ended, while ShowFailure is
        // still waiting.
        ShowFailure(std::current_exception()).Forget();
        return;
    }
    const std::string fileSize = downLoadUtil->GetDownloadSizeDisplayText(size);
    engine::LogInfo("fileSize = " + fileSize);
    const std::string question =
        textUtil->GetText(isBackGroundLoad ? BackgroudMstTextDescription() : MstTextDescription());
    titleText->SetText(textUtil->GetText(MstTextTitle()));
    downloadSizeText->SetText(Util::ReplaceAll(question, "{0}", fileSize));
    PlaySE(CommonSE::Open);
    OpenWindow().Forget();
}

void TitleDataDownloadPopup::CheckLackOfMemory(float size)
{
    constexpr std::int64_t Megabyte = 1'000'000;
    const auto free = engine::Phone::Get().system->FreeSpace();
    // Unknown free space counts as enough. For a size of 300 with 250'000'000 bytes free, 50 are
    // missing and it throws.
    const double missing = free ? size - static_cast<double>(*free) / Megabyte : 0;
    if (missing <= 0)
        return;
    constexpr std::string_view Message = "ストレージの空き容量が {0} 足りません。アプリを削除するなどして"
                                         "空き容量を確保して下さい」メッセージを表示する等。";
    engine::LogWarning(Util::ReplaceAll(std::string(Message), "{0}", std::to_string(missing)));
    throw std::system_error(std::make_error_code(std::errc::no_space_on_device));
}

Task<> TitleDataDownloadPopup::ShowFailure(std::exception_ptr error)
{
    co_await errorManager->ShowError(error);
    Close();
}

} // namespace k7n::Title
