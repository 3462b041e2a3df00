#pragma once

#include "client/models/PuppetController.h"
#include "game/debug/DebugScreen.h"
#include "game/debug/PuppetDragger.h"
#include "schema/ITable.h"

namespace k7n {
class AudioManager;
}

namespace k7n::DebugMode {

/// Tries out the models of a character in the usual clothes. `AddModel` adds the choice of who it is.
class PuppetScreen : public DebugScreen
{
    COMPONENT_BASE(PuppetScreen)

public:
    void AfterBind() override
    {
        DebugScreen::AfterBind();
        ShowModels();
    }

protected:
    void OnDestroy() override;

    void Build() override;
    void AddModel();
    void ShowModels() { Load(loading.Renew()).Forget(); }
    /// Where the models stand: one for each place.
    virtual std::vector<engine::Vec2> Places() const { return {{460, 0}}; }
    virtual void CharacterChanged() {}
    /// They stand there now.
    virtual void Arrived() = 0;
    /// A finger moves the first one.
    virtual void MoveTo(engine::Vec2 place) { puppets.front()->SetPos(place); }

    CharacterId Character() const;
    void SetCharacter(CharacterId id);
    static std::vector<std::string> VoiceSheetsOf(CharacterId id);
    /// The first of these banks that has such a cue says it. Null when none has.
    Task<engine::AudioPlayer*> Speak(std::vector<std::string> sheets, std::string cue,
                                     CancellationToken token);

    /// Lines of three lengths that are there without any download.
    static constexpr const char* TestSheet = "lipsync_test";
    static std::vector<std::string> TestVoices();

    Inject<AudioManager> audio;
    Ref<engine::Node> stage;
    Ref<PuppetDragger> dragger;
    std::vector<Ref<PuppetController>> puppets;
    DebugChoice* expression = nullptr;

private:
    Task<> Load(CancellationToken token);

    DebugChoice* character = nullptr;
    engine::Vec2 dragStart;
    engine::CancellationSource loading;
};

} // namespace k7n::DebugMode
