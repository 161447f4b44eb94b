using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>Reads keyboard, mouse and touches of the window into the frame's input. The free mouse is finger 0.</summary>
internal sealed class WindowInput(Runtime runtime)
{
    private const int MostTouches = 8;

    private static readonly (Key Key, KeyboardKey Code)[] Keys = [.. MapKeys()];
    private readonly MouseButtons _mouse = new();
    private readonly CapturedMouse _captured = new();
    private readonly Touch[] _touches = new Touch[MostTouches];
    private readonly Touch[] _lastTouches = new Touch[MostTouches];
    private int _lastCount;

    /// <summary>Fetches what the system has to tell the window.</summary>
    public void Poll() => _mouse.Poll();

    public void Read()
    {
        var input = runtime.Input;
        if (!runtime.HasFocus) input.ReleaseAll();
        else ReadButtons(input);
        for (var character = Raylib.GetCharPressed(); character > 0; character = Raylib.GetCharPressed())
        {
            // An emoji is one character to the window, but two to a string.
            if (!Rune.TryCreate(character, out var typed)) continue;
            foreach (var unit in typed.ToString()) input.Type(unit);
        }

        Capture(input.WantsMouseCaptured && runtime.HasFocus);
        // A free pointer turns nothing: it may only pass over the window on its way between others.
        var (position, delta) = (ToPixels(Raylib.GetMousePosition()), _captured.IsHeld ? _captured.Read() : default);
        input.MoveMouse(position, new Vector2(delta.X, -delta.Y));
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != Vector2.Zero) input.TurnWheel(wheel);
        ReadTouches(input, position);
    }

    private void ReadButtons(InputState input)
    {
        // A tap that began and ended between two frames is only in the queue.
        for (var pressed = Raylib.GetKeyPressed(); pressed > 0; pressed = Raylib.GetKeyPressed())
        {
            foreach (var (key, code) in Keys)
            {
                if ((int)code == pressed) input.SetKey(key, true);
            }
        }

        foreach (var (key, code) in Keys) input.SetKey(key, Raylib.IsKeyDown(code));
        _mouse.Read(input);
    }

    private static IEnumerable<(Key, KeyboardKey)> MapKeys()
    {
        for (var letter = 0; letter < 26; letter++) yield return (Key.A + letter, KeyboardKey.A + letter);
        for (var digit = 0; digit < 10; digit++) yield return (Key.Digit0 + digit, KeyboardKey.Zero + digit);
        for (var number = 0; number < 12; number++) yield return (Key.F1 + number, KeyboardKey.F1 + number);
        (Key, KeyboardKey)[] others =
        [
            (Key.Space, KeyboardKey.Space), (Key.Enter, KeyboardKey.Enter), (Key.Escape, KeyboardKey.Escape), (Key.Tab, KeyboardKey.Tab),
            (Key.Backspace, KeyboardKey.Backspace), (Key.Delete, KeyboardKey.Delete), (Key.Insert, KeyboardKey.Insert),
            (Key.Home, KeyboardKey.Home), (Key.End, KeyboardKey.End), (Key.PageUp, KeyboardKey.PageUp),
            (Key.PageDown, KeyboardKey.PageDown),
            (Key.Left, KeyboardKey.Left), (Key.Right, KeyboardKey.Right), (Key.Up, KeyboardKey.Up), (Key.Down, KeyboardKey.Down),
            (Key.LeftShift, KeyboardKey.LeftShift), (Key.RightShift, KeyboardKey.RightShift), (Key.LeftControl, KeyboardKey.LeftControl),
            (Key.RightControl, KeyboardKey.RightControl), (Key.LeftAlt, KeyboardKey.LeftAlt), (Key.RightAlt, KeyboardKey.RightAlt),
            (Key.Minus, KeyboardKey.Minus), (Key.Equals, KeyboardKey.Equal), (Key.Comma, KeyboardKey.Comma),
            (Key.Period, KeyboardKey.Period),
            (Key.Slash, KeyboardKey.Slash), (Key.Semicolon, KeyboardKey.Semicolon), (Key.Quote, KeyboardKey.Apostrophe),
            (Key.Backquote, KeyboardKey.Grave), (Key.LeftBracket, KeyboardKey.LeftBracket), (Key.RightBracket, KeyboardKey.RightBracket),
            (Key.Backslash, KeyboardKey.Backslash),
        ];
        foreach (var pair in others) yield return pair;
    }

    /// <summary>The window counts from its upper left corner, in points that may be larger than pixels.</summary>
    private Vector2 ToPixels(Vector2 point)
    {
        var scale = runtime.Screen.Width / (float)Math.Max(1, Raylib.GetScreenWidth());
        return new Vector2(point.X * scale, runtime.Screen.Height - (point.Y * scale));
    }

    private void Capture(bool wants)
    {
        if (wants == _captured.IsHeld) return;
        if (wants) _captured.Hold();
        else _captured.Release();
    }

    private void ReadTouches(InputState input, Vector2 mouse)
    {
        var count = Math.Min(Raylib.GetTouchPointCount(), MostTouches);
        if (count > 0)
        {
            for (var index = 0; index < count; index++)
                _touches[index] = Follow(Raylib.GetTouchPointId(index), ToPixels(Raylib.GetTouchPosition(index)));
        }
        else if (input.IsDown(Key.MouseLeft) && !_captured.IsHeld && (input.WasPressed(Key.MouseLeft) || FindHeld(0) >= 0))
        {
            // A captured mouse has no place on the screen; it would push the stick from wherever it has wandered. A shot that is still
            // held when it comes free presses nothing.
            _touches[count++] = Follow(0, mouse);
        }

        // Fingers that left are told about once more.
        var held = count;
        for (var index = 0; index < _lastCount && count < MostTouches; index++)
        {
            ref readonly var last = ref _lastTouches[index];
            if (last.Phase == TouchPhase.Ended || Find(_touches.AsSpan(0, held), last.FingerId) >= 0) continue;
            _touches[count++] = last with { Delta = default, Phase = TouchPhase.Ended };
        }

        input.SetTouches(_touches.AsSpan(0, count));
        _touches.AsSpan(0, count).CopyTo(_lastTouches);
        _lastCount = count;
    }

    private Touch Follow(int id, Vector2 position)
    {
        var index = FindHeld(id);
        if (index < 0) return new Touch(id, position, default, TouchPhase.Began);
        var delta = position - _lastTouches[index].Position;
        return new Touch(id, position, delta, delta == default ? TouchPhase.Stationary : TouchPhase.Moved);
    }

    /// <summary>Among the touches of the last frame.</summary>
    private int FindHeld(int id)
    {
        var index = Find(_lastTouches.AsSpan(0, _lastCount), id);
        return index < 0 || _lastTouches[index].Phase == TouchPhase.Ended ? -1 : index;
    }

    private static int Find(ReadOnlySpan<Touch> touches, int id)
    {
        for (var index = 0; index < touches.Length; index++)
        {
            if (touches[index].FingerId == id) return index;
        }

        return -1;
    }
}
