using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>An area to press in the heat of the fight. Press and release each show in their own frame.</summary>
public class CombatButton : Component, IPointerDown, IPointerUp
{
    private readonly UIMessage _buttonUp = new();
    private readonly UIMessage _buttonDown = new();

    public bool TouchDown => _buttonDown.TryGet();

    public bool TouchUp => _buttonUp.TryGet();

    /// <summary>Held down now.</summary>
    public bool IsPressed { get; private set; }

    public void OnPointerDown(PointerEvent pointer)
    {
        _buttonDown.Set();
        IsPressed = true;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        _buttonUp.Set();
        IsPressed = false;
    }

    protected override void OnDisabled() => IsPressed = false;
}
