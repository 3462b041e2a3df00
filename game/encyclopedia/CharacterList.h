#pragma once

#include "client/frame/Sounds.h"
#include "client/ui/lists/PageList.h"
#include "schema/enums/Characters.h"

#include <string>

namespace engine {
class Label;
}

namespace k7n {
class MainButton;
}

namespace k7n::StaffData {

struct StaffDataCharacaterData : engine::Object
{
    k7n::CharacterId CharacterId{};
    std::string CharacterNameEng;
    bool IsSelected = false;

    bool CharacterNameIs2Line() const { return CharacterNameEng.find('\n') != std::string::npos; }
};
using Person = Own<StaffDataCharacaterData>;

/// A name of the cast, as it runs by in the credits.
class StaffDataCharacterContent : public LoopContentBase<Person>
{
    COMPONENT(StaffDataCharacterContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData();
    void SetContentToIgnoreScale(float scale);

private:
    Ref<MainButton> nameBtn;
    Ref<engine::Label> selectedName1Line;
    Ref<engine::Label> selectedName2Line;
    Ref<engine::Label> unselectedName;
    Ref<engine::Node> selectedObj;
    Ref<engine::Node> unselectedObj;
    Ref<engine::Node> selectedCircle;
    Ref<engine::Node> unselectedCircle;
};

/// The cast without an end, on a film that leans back. The name on which it comes to rest is the chosen one.
class StaffDataCharacterContentLoop
    : public ShowingList<StaggeredPageContentLoopVertical<Person>, StaffDataCharacterContent>
{
    COMPONENT(StaffDataCharacterContentLoop)

public:
    using Base = StaggeredPageContentLoopVertical<Person>;

    void Init(std::vector<Person> people, Delegate<void(const Person&)> onSelect);
    /// Shows this one at once.
    void SetCharacterId(CharacterId id);

protected:
    void SetContentToIgnoreScale(LoopContent& item, float scale) override
    {
        static_cast<StaffDataCharacterContent&>(item).SetContentToIgnoreScale(scale);
    }
    void AdjustALLContent() override;
    void OnChangedShownPage(LoopContent& item) override;
    void OnChangePageFinished() override;

private:
    void OnSelect(const Person& person);
    void ChangePageWithNoneSe(int page, bool immediately);
    void Mark(const StaffDataCharacaterData* chosen);
    int IndexOf(CharacterId id) const;

    float lean = 0.171F; ///< To the left, for each unit downwards.
    float markPlace = 0;   ///< Of a name: from its left edge.

    CharacterId selectedCharacterId{};
    CommonSE onChangedSE = CommonSE::Adjust;
    Delegate<void(const Person&)> OnCharacterSelect;
};

} // namespace k7n::StaffData
