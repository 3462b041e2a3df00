#pragma once

#include "engine/sound/Bank.h"
#include "engine/sound/Sound.h"

#include <functional>
#include <map>
#include <optional>
#include <vector>

namespace engine {

/// A registered bank, and whose turn it is in the cues that alternate.
class Sheet final : public CueSheet
{
public:
    Sheet(std::string name, std::shared_ptr<const Bank> bank);

    const std::string& Name() const override { return name; }
    bool IsLoading() const override { return false; }
    const std::vector<CueInfo>& Cues() const override { return infos; }
    const CueInfo* Find(std::string_view cue) const override;
    void ResetTurn(std::string_view cue) override;

    const std::shared_ptr<const Bank>& GetBank() const { return bank; }

    /// On which label a selector stands.
    using Labels = std::function<std::string(std::string_view selector)>;
    static bool Holds(const std::vector<BankCondition>& conditions, const Labels& labels);

    /// What sounds when a cue is started now.
    struct Selection
    {
        const BankCue* asked; ///< Tells which beat to wait for, whatever plays in its place.
        const BankCue* cue;
        std::vector<int> tracks;
    };
    /// None when there is no such cue.
    std::optional<Selection> Select(std::string_view cue, const Labels& labels);

private:
    std::vector<int> SelectTracks(const BankCue& cue, const Labels& labels);

    std::string name;
    std::shared_ptr<const Bank> bank;
    std::vector<CueInfo> infos;
    std::map<const BankCue*, std::size_t> turns;
};

} // namespace engine
