#pragma once

#include "client/frame/Mvp.h"
#include "engine/scene/Templates.h"

namespace k7n {

/// The layers on which windows stand, from the back to the front.
enum class SortingLayer : std::int32_t
{
    Default,
    UI,
    Effect,
    Top,
    Error
};

/// Makes windows from templates. They give nothing for a template that isn't there.
class UtilPrefab
{
public:
    /// A window of its own, in front of the screen.
    template <class T>
    static T* InstantiateWindow(const Ref<T>& prefab, int orderInLayer, SortingLayer layerName)
    {
        return Find<T>(Make(NodeOf(prefab), orderInLayer, layerName));
    }
    /// A part of something else.
    template <class T>
    static T* InstantiateWindow(const Ref<T>& prefab, engine::Node* parent)
    {
        return Find<T>(Make(NodeOf(prefab), parent));
    }
    /// The same, drawn by a layer and order of its own.
    template <class T>
    static T* InstantiateWindow(const Ref<T>& prefab, engine::Node* parent, int orderInLayer,
                                SortingLayer layerName)
    {
        return Find<T>(Make(NodeOf(prefab), parent, orderInLayer, layerName));
    }
    /// The same by the names of template files.
    static engine::Node* InstantiateWindow(std::string_view templateName, engine::Node* parent);

private:
    template <class T>
    static const engine::Node* NodeOf(const Ref<T>& prefab)
    {
        return prefab ? &prefab->GetNode() : nullptr;
    }
    template <class T>
    static T* Find(engine::Node* made)
    {
        return made ? made->Get<T>() : nullptr;
    }
    static engine::Node* Make(const engine::Node* prefab, int orderInLayer, SortingLayer layerName);
    static engine::Node* Make(const engine::Node* prefab, engine::Node* parent);
    static engine::Node* Make(const engine::Node* prefab, engine::Node* parent, int orderInLayer,
                              SortingLayer layerName);
};

/// Canvases that lie over everything, each above those that came before it.
class OverlayCanvas : public engine::Component
{
    COMPONENT(OverlayCanvas, Component)

public:
    static int AddCanvas();
    static void DecrementPopup();

protected:
    void Start() override;
    void OnDestroy() override;

private:
    static int popupCount;
    static int sortingOrder;
    bool isCounted = false;
};

} // namespace k7n
