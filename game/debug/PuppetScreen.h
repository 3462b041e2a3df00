#pragma once

#include "client/models/PuppetController.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"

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

    void AddModel();
    void ShowModels() { Load(loading.Renew()).Forget(); }
    /// Where the models stand: one for each place.
    virtual std::vector<engine::Vec2> Places() const { return {{460, 0}}; }
    /// They stand there now.
    virtual void Arrived() = 0;

    CharacterId Character() const;
    void SetCharacter(CharacterId id);
    /// Null when there is no such cue.
    static Task<engine::AudioPlayer*> Speak(CharacterId id, std::string cue, CancellationToken token);

    Inject<ITable> table;
    Ref<engine::Node> stage;
    std::vector<Ref<PuppetController>> puppets;
    DebugChoice* expression = nullptr;

private:
    Task<> Load(CancellationToken token);

    DebugChoice* character = nullptr;
    engine::CancellationSource loading;
};

/// What a row of the motions that belong to voices says.
template <class Row>
PuppetMotionData MotionOf(const Row& row)
{
    PuppetMotionData motion;
    motion.StartTime = row.StartTime;
    motion.Body = row.Body;
    motion.Face = row.Face;
    motion.Shy = row.Shy;
    motion.Eye = row.Eye;
    return motion;
}

/// "1.25秒 idle_basic exp_normal01 tere_off eye_off"
std::string Described(const PuppetMotionData& motion);

} // namespace k7n::DebugMode
