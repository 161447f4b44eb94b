using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled,
}

/// <summary>A finger on the screen, or the left mouse button as finger 0. Pixels from the lower left corner.</summary>
public readonly record struct Touch(int FingerId, Vector2 Position, Vector2 Delta, TouchPhase Phase);

/// <summary>
/// Keys, mouse and touches of the current frame. The window (or a script, or a test) feeds it in the input phase; everybody else
/// only reads.
/// </summary>
public sealed class InputState
{
    private readonly bool[] _down = new bool[(int)Key.Count];
    private readonly bool[] _pressed = new bool[(int)Key.Count];
    private readonly bool[] _released = new bool[(int)Key.Count];
    private readonly List<Touch> _touches = [];
    private readonly List<char> _typed = [];

    public Vector2 MousePosition { get; private set; }

    /// <summary>Pixels since the last frame, of a captured mouse: it runs on, as fast as the desktop's pointer would.</summary>
    public Vector2 MouseDelta { get; private set; }

    public Vector2 Wheel { get; private set; }

    public ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(_touches);

    public ReadOnlySpan<char> Typed => CollectionsMarshal.AsSpan(_typed);

    /// <summary>Asks the window to hide the pointer and hold it, for looking around.</summary>
    public bool WantsMouseCaptured { get; set; }

    public bool IsDown(Key key) => _down[(int)key];

    /// <summary>Went down in this frame.</summary>
    public bool WasPressed(Key key) => _pressed[(int)key];

    public bool WasReleased(Key key) => _released[(int)key];

    public void SetKey(Key key, bool isDown)
    {
        ref var state = ref _down[(int)key];
        if (state == isDown) return;
        state = isDown;
        (isDown ? _pressed : _released)[(int)key] = true;
    }

    public void MoveMouse(Vector2 position, Vector2 delta)
    {
        MousePosition = position;
        MouseDelta += delta;
    }

    public void TurnWheel(Vector2 steps) => Wheel += steps;

    public void Type(char character) => _typed.Add(character);

    public void SetTouches(ReadOnlySpan<Touch> touches)
    {
        _touches.Clear();
        _touches.AddRange(touches);
    }

    /// <summary>Lets go of everything, as when the window loses the focus.</summary>
    public void ReleaseAll()
    {
        for (var key = 0; key < _down.Length; key++) SetKey((Key)key, false);
    }

    internal void EndFrame()
    {
        Array.Clear(_pressed);
        Array.Clear(_released);
        _typed.Clear();
        MouseDelta = Wheel = Vector2.Zero;
    }
}

public enum Key
{
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Space, Enter, Escape, Tab, Backspace, Delete, Insert, Home, End, PageUp, PageDown,
    Left, Right, Up, Down,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,
    Minus, Equals, Comma, Period, Slash, Semicolon, Quote, Backquote, LeftBracket, RightBracket, Backslash,
    MouseLeft, MouseRight, MouseMiddle,
    Count,
}
