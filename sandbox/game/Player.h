#pragma once

#include "schema/messages/GameInfo.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Spin.h"
#include "schema/runtime/Document.h"

#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace k7n::sandbox {

/// A player as the server keeps him. `state` holds every section that a client may ask for, ready to be sent.
struct Player
{
    engine::Text userId;
    engine::Text deviceId;
    engine::List<engine::Text> formerDeviceIds;
    engine::Text transferPassword; ///< Its hash.
    engine::Dictionary<TransferType, engine::Text> links;
    bool hasInitialData = false;
    TutorialProgressCode tutorialProgress{};
    engine::DateTime lastLoginTime;
    engine::DateTime lastCallTime;
    engine::List<engine::Text> follows; ///< Friend numbers.
    engine::List<engine::Text> followers;
    engine::List<SkipInGameCheckCode> playing;
    /// What only the server counts, by its name: "present", "specialBonus/3".
    engine::Dictionary<engine::Text, std::uint32_t> counts;
    engine::Shared<PuzzleStartInParam> puzzlePlay; ///< What the open play of a puzzle began with.
    engine::DateTime puzzlePlayTime;               ///< And when.
    engine::Shared<SpinStartOutParam> spinPlay;    ///< What was drawn for the open play of the film reel.
    GameInfoOutParam state;

    const engine::Text& FriendNo() const { return state.ProfileInfo->FriendNo; }
    const engine::Text& InquiryUserId() const { return state.DeviceInfo->InquiryUserId; }
};
void Write(Writer& writer, const Player& player);
void Read(Reader& reader, Player& player);

/// All players, in one file that is whole at any moment.
class Players
{
public:
    /// An empty path keeps them in memory only. A damaged file is set aside, and everybody starts anew.
    explicit Players(std::filesystem::path file);

    const std::vector<std::unique_ptr<Player>>& All() const { return players; }
    Player& Add();
    void Remove(const Player& player);
    void Save();
    /// As they were when they were saved last: whatever a failed request has changed is undone.
    void Restore();

    /// The first for whom the condition holds, or null.
    template <class F>
    Player* Find(F condition) const
    {
        for (const auto& player : players) {
            if (condition(*player))
                return player.get();
        }
        return nullptr;
    }

private:
    void Take(std::span<const std::uint8_t> document);
    Writer Plain() const;

    std::filesystem::path file;
    engine::Bytes saved; ///< Before it was packed for the file.
    std::vector<std::unique_ptr<Player>> players;
};

} // namespace k7n::sandbox
