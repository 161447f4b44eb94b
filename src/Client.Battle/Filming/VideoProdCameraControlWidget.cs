using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>While the pointer is free, a drag over this part of the screen turns the free camera.</summary>
public sealed class VideoProdCameraControlWidget : Component, IDrag
{
    private readonly UIMessage<Vector2> _delta = new();
    private float _dpiMod;

    /// <summary>The way of this frame's drag; as long on any screen.</summary>
    public Vector2 InputDelta => _delta.TryGet(out var delta) ? delta : Vector2.Zero;

    public void OnDrag(PointerEvent pointer) => _delta.Set(pointer.Delta * _dpiMod);

    protected override void OnStarted() => _dpiMod = 100f / TharnNativeTools.GetScreenDpi();
}
