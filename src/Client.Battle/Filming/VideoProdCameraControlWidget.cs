using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The area whose dragging turns the free camera while the pointer is free.</summary>
public sealed class VideoProdCameraControlWidget : Component, IPointerDown, IPointerUp, IDrag
{
    private float _dpiMod;

    /// <summary>How far it was dragged in this frame.</summary>
    public Vector2 InputDelta { get; private set; }

    public void OnPointerDown(PointerEvent pointer) => InputDelta = Vector2.Zero;

    public void OnDrag(PointerEvent pointer) => InputDelta = pointer.Delta * _dpiMod;

    public void OnPointerUp(PointerEvent pointer) => InputDelta = Vector2.Zero;

    protected override void OnStarted() => _dpiMod = 100f / TharnNativeTools.GetScreenDpi();

    /// <summary>By now everybody has read it.</summary>
    protected override void OnLateUpdate() => InputDelta = Vector2.Zero;

    protected override void OnDisabled() => InputDelta = Vector2.Zero;
}
