#pragma once

#include "client/frame/Mvp.h"
#include "engine/scene/Scene.h"

#include <vector>

namespace k7n {

/// A decoration that stops while its screen is covered.
class IPausable
{
public:
    virtual ~IPausable() = default;
    virtual bool IsPaused() const = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
};

class Pausable : public engine::Component, public IPausable
{
    COMPONENT_BASE(Pausable)

public:
    bool IsPaused() const override { return isPaused; }
    void Pause() override { isPaused = true; }
    void Resume() override { isPaused = false; }

private:
    bool isPaused = false;
};

/// Only the newest screen's decorations run.
class IPausableUtil : public engine::Object
{
public:
    virtual void Add(engine::Scene* scene) = 0;
    virtual void Delete(engine::Scene* scene) = 0;
};

class PausableUtil : public IPausableUtil
{
public:
    void Add(engine::Scene* scene) override;
    void Delete(engine::Scene* scene) override;

private:
    /// By scene, since screens below the top are closed too, and looked up anew, since decorations come and
    /// go.
    std::vector<Ref<engine::Scene>> scenes;
};

} // namespace k7n
