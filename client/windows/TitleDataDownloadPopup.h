#pragma once

#include "client/ui/QuestionPopUp.h"

namespace engine {
class Label;
}

namespace k7n {
class IDownLoadUtil;
class IErrorManager;
class ITextUtil;
} // namespace k7n

namespace k7n::Title {

/// Asks before a download, and says how large it is. The error manager shows it for every download of the
/// game; other questions of this kind derive from it with texts of their own.
class TitleDataDownloadPopup : public QuestionPopUp
{
    COMPONENT(TitleDataDownloadPopup)

public:
    /// The size is in megabytes. Without room for so much, it says so instead, and that counts as declined.
    void Open(float size, Action okAction, Action cancelAction, bool isBackGroundLoad);
    /// Throws `std::bad_alloc` when this device has no room for so many megabytes.
    static void CheckLackOfMemory(float size);

protected:
    // Numbers of texts.
    virtual int MstTextTitle() const { return 201001; }
    virtual int MstTextDescription() const { return 201002; }
    virtual int BackgroudMstTextDescription() const { return 201003; }

private:
    Task<> ShowFailure(std::exception_ptr error);

    Inject<IDownLoadUtil> downLoadUtil;
    Inject<IErrorManager> errorManager;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> titleText;
    Ref<engine::Label> downloadSizeText;
};

} // namespace k7n::Title
