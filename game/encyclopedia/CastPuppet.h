#pragma once

#include "client/frame/Mvp.h"
#include "client/models/SpokenLine.h"

namespace k7n {
class PuppetCharacterPosAndScaleData;
}

namespace k7n::StaffData {

/// One of the cast in a costume. It makes its models below its own object.
class CastPuppet : public engine::Component
{
    COMPONENT(CastPuppet)

public:
    /// Fades over to another costume. The newest request counts. Ends when the model stands there, or when
    /// there is none.
    Task<> Show(std::string fileName, CharacterId character);
    void Clear();
    Task<> Speak(SpokenLine line, Delegate<void()> onSpoken, CancellationToken token);
    void Rest();

protected:
    void OnDestroy() override { loading.Cancel(); }

private:
    Inject<AudioManager> audio;
    Ref<PuppetCharacterPosAndScaleData> places;

    Ref<PuppetController> puppet;
    engine::CancellationSource loading;
};

} // namespace k7n::StaffData
