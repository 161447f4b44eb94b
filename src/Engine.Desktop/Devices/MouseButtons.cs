using Raylib_cs;

namespace Engine.Desktop;

/// <summary>
/// The mouse's buttons, with the clicks that begin and end between two frames, as a tap on a touchpad does. Raylib keeps no queue
/// for them, but every event of a button overwrites its touch state too: a mark left there is gone when something has happened.
/// </summary>
internal sealed class MouseButtons
{
    /// <summary>The kind of Raylib's recorded events that sets a touch state.</summary>
    private const uint TouchDown = 15;

    private static readonly (Key Key, MouseButton Button)[] Buttons =
        [(Key.MouseLeft, MouseButton.Left), (Key.MouseRight, MouseButton.Right), (Key.MouseMiddle, MouseButton.Middle)];

    private readonly bool[] _isDown = new bool[Buttons.Length];

    /// <summary>Takes in all events of the window. A click that is already over counts as held until the next call.</summary>
    public void Poll()
    {
        Span<bool> isMarked = stackalloc bool[Buttons.Length];
        for (var index = 0; index < Buttons.Length; index++) isMarked[index] = TryMark(Buttons[index].Button);
        Raylib.PollInputEvents();
        for (var index = 0; index < Buttons.Length; index++)
        {
            // With the mark, a button that rests is both up and down.
            var button = Buttons[index].Button;
            _isDown[index] = !Raylib.IsMouseButtonUp(button) || (isMarked[index] && !Raylib.IsMouseButtonDown(button));
        }
    }

    public void Read(InputState input)
    {
        for (var index = 0; index < Buttons.Length; index++) input.SetKey(Buttons[index].Key, _isDown[index]);
    }

    private static unsafe bool TryMark(MouseButton button)
    {
        if (!Raylib.IsMouseButtonUp(button)) return false;
        var mark = new AutomationEvent { Type = TouchDown };
        mark.Params[0] = (int)button;
        Raylib.PlayAutomationEvent(mark);
        return Raylib.IsMouseButtonDown(button);
    }
}
