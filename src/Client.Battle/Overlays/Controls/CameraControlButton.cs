using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>
/// The area whose dragging turns the camera. Several screens have one; only the one that was pressed first turns it, until it is let go.
/// </summary>
public sealed class CameraControlButton : Component, IPointerDown, IPointerUp, IDrag, IEndDrag
{
    /// <summary>
    /// What a pixel of the pointer counts in a finger's: 9,450 of them are a full turn, which is 30 cm with a mouse of 800 counts an inch
    /// and a desktop's usual speed. A finger turns less far up than aside, a mouse turns as far.
    /// </summary>
    private static readonly Vector2 MouseShare = new(0.136f, 0.159f);

    [ThreadStatic]
    private static SceneObject? _lockOwner;

    [ThreadStatic]
    private static UIMessage<Vector2>? _delta;

    private bool _skipFirstDragEvent;
    private float _dpiMod;

    private static UIMessage<Vector2> Delta => _delta ??= new UIMessage<Vector2>();

    /// <summary>How far the camera was dragged in this frame.</summary>
    public static Vector2 InputDelta => Delta.TryGet(out var delta) ? delta : Vector2.Zero;

    public static void Lock(SceneObject owner)
    {
        if (_lockOwner.IsGone()) _lockOwner = owner;
    }

    public static void Unlock(SceneObject owner)
    {
        if (_lockOwner == owner) _lockOwner = null;
    }

    /// <summary>Turns the camera by the way of a captured mouse. A hand on a table moves as far whatever the screen.</summary>
    public static void Turn(Vector2 pixels) => Delta.Set(pixels * MouseShare);

    public void OnPointerDown(PointerEvent pointer) => Lock(SceneObject);

    public void OnDrag(PointerEvent pointer)
    {
        if (_lockOwner != SceneObject) return;
        // The first one holds the whole way that made it a drag.
        if (_skipFirstDragEvent) _skipFirstDragEvent = false;
        else Delta.Set(pointer.Delta * _dpiMod);
    }

    public void OnEndDrag(PointerEvent pointer) => _skipFirstDragEvent = true;

    public void OnPointerUp(PointerEvent pointer) => Unlock(SceneObject);

    protected override void OnStarted()
    {
        _skipFirstDragEvent = true;
        _dpiMod = 100f / TharnNativeTools.GetScreenDpi();
    }

    protected override void OnDisabled() => Unlock(SceneObject);

    protected override void OnDestroyed() => Unlock(SceneObject);
}
