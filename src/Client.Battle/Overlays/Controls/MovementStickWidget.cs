using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>
/// A stick that comes to where the finger lands and walks the creature. It gives a direction only; how far it is pushed does not matter.
/// </summary>
public sealed class MovementStickWidget : Component, IPointerDown, IPointerUp, IDrag
{
    private const float MinLength = 0.00001f;

    /// <summary>So far from the corner the stick may stand, in units of the canvas.</summary>
    private const float MaxPlace = 700;

    /// <summary>Seconds that it stays where it was used last.</summary>
    private const double StayTime = 2;

    [Authored]
    private float _backgroundIdleOpacity = 0;

    [Authored]
    private float _backgroundActiveOpacity = 1;

    [Authored]
    private float _handleIdleOpacity = 0;

    [Authored]
    private float _handleActiveOpacity = 1;

    [Authored]
    private RectTransform _background = null!;

    [Authored]
    private RectTransform _container = null!;

    [Authored]
    private Image _backgroundImage = null!;

    [Authored]
    private RectTransform _handle = null!;

    [Authored]
    private Image _handleImage = null!;

    private float _handleLimit;
    private Vector2 _inputVector;
    private Vector2 _basePosition;
    private bool _pointerUp;
    private double _resetTimer;
    private int? _currentPointerId;

    public Vector2 InputVectorNormalized
    {
        get
        {
            var length = _inputVector.Length();
            return length > MinLength ? _inputVector / length : Vector2.Zero;
        }
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (_currentPointerId is not null) return;
        _currentPointerId = pointer.PointerId;
        _backgroundImage.Alpha = _backgroundActiveOpacity;
        _handleImage.Alpha = _handleActiveOpacity;
        // The container changes with the window.
        var place = pointer.Position / Runtime.Screen.Size * _container.Size;
        var smallest = _background.SizeDelta * 0.5f;
        _background.AnchoredPosition = Vector2.Max(Vector2.Min(place, new Vector2(MaxPlace)), smallest);
        _pointerUp = false;
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.PointerId != _currentPointerId) return;
        var middle = _background.Position;
        var offset = pointer.Position - new Vector2(middle.X, middle.Y);
        var (length, radius) = (offset.Length(), _background.SizeDelta.X / 2);
        if (length > radius) _inputVector = length > MinLength ? offset / length : Vector2.Zero;
        else _inputVector = radius > 0 ? offset / radius : Vector2.Zero;
        var place = _background.ScreenToLocal(pointer.Position);
        var away = place.Length();
        _handle.AnchoredPosition = away > _handleLimit ? place / away * _handleLimit : place;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.PointerId == _currentPointerId) ResetStick();
    }

    protected override void OnCreated() => _basePosition = _background.AnchoredPosition;

    protected override void OnStarted() => _handleLimit = (_background.Height / 2) - (_handle.Height / 2);

    protected override void OnEnabled() => ResetStick();

    protected override void OnDisabled() => ResetStick();

    protected override void OnUpdate()
    {
        AnrProfiler.Sample("stick_enter");
        if (_pointerUp && Clock.Time - _resetTimer > StayTime) (_background.AnchoredPosition, _pointerUp) = (_basePosition, false);
        AnrProfiler.Sample("stick_exit");
    }

    private void ResetStick()
    {
        _inputVector = _handle.AnchoredPosition = Vector2.Zero;
        _backgroundImage.Alpha = _backgroundIdleOpacity;
        _handleImage.Alpha = _handleIdleOpacity;
        _pointerUp = true;
        _resetTimer = Clock.Time;
        _currentPointerId = null;
    }
}
