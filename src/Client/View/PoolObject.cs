using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>Base of pooled widgets: remembers how its rectangle was made and goes back to that when it is returned.</summary>
public class PoolObject : Component, IPoolObject
{
    private Vector2 _coreSize;
    private Vector2 _anchorMax;
    private Vector2 _anchorMin;
    private Vector2 _anchoredPosition;

    public RectTransform RectTransform => Rect!;

    public virtual void Init()
    {
        if (Rect is not { } rect) return;
        (_coreSize, _anchorMin, _anchorMax, _anchoredPosition) = (rect.SizeDelta, rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition);
    }

    public virtual void Clear()
    {
        if (Rect is not { } rect) return;
        (rect.AnchorMax, rect.AnchorMin, rect.AnchoredPosition, rect.SizeDelta) = (_anchorMax, _anchorMin, _anchoredPosition, _coreSize);
    }
}
