#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/play/Part.h"
#include "game/puzzle/screen/Track.h"

#include <optional>
#include <vector>

namespace engine {
class BoxGraphic;
class Image;
class Label;
class ParticleSystem;
} // namespace engine

namespace k7n::Puzzle {

struct PieceInfo;

/// The name of the picture that stands for a target: that of a piece with its burden, or none for the score.
std::string TargetPictureName(const PieceInfo& info);

/// What the stage wants, and how much of it is left.
class TargetIcon final : public engine::Component
{
    COMPONENT(TargetIcon)

public:
    /// An empty picture shows the letter of the rank that a score stands for.
    void SetTarget(std::string_view picture, std::string_view letter, int count, bool isAlone);
    void UpdateCount(int remaining, double now);
    /// Ticked off; false when it was so already.
    bool Complete();
    void Animate(double now);
    /// Something of the kind has arrived.
    void Bounce(double now);

private:
    int maxCount = 1;
    int shownCount = -1;
    bool isComplete = false;
    Track fillAmount{{1, 0}};
    Track scale{{1, 1}};

    Ref<engine::Image> targetImage;
    Ref<engine::Label> rankText;
    Ref<engine::BoxGraphic> countFrame;
    Ref<engine::BoxGraphic> gauge;
    Ref<engine::Label> countText;
    Ref<engine::Node> tick;
    Ref<engine::ParticleSystem> sparks;
};

/// All targets of the stage. Without any, it isn't there.
class TargetPanel final : public engine::Component, public engine::IUpdate
{
    COMPONENT(TargetPanel)

public:
    void Init(Play* play);
    void Update() override;

    /// Where pieces fly that an open target counts, in the world.
    std::optional<Vec2> GetTargetPos(PieceId id) const;
    void OnArrived(PieceId id);

private:
    std::optional<std::size_t> IndexOf(PieceId id) const;

    Ref<Play> play;
    Ref<engine::Node> targetIconTemplate;
    std::vector<Ref<TargetIcon>> targetIcons;
    double nextCompletion = 0; ///< Each has its moment.
};

} // namespace k7n::Puzzle
