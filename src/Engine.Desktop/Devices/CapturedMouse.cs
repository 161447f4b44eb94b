using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>
/// The mouse while it turns a view. The window only tells its counts then; players expect the speed that they have set for the pointer of
/// their desktop, and get it: from the hidden pointer itself under X11, and from the setting under Windows. Under macOS the counts have it.
/// </summary>
internal sealed partial class CapturedMouse
{
    private const uint GetMouseSpeed = 0x70;
    private const int FirstReads = 2;

    /// <summary>
    /// So many pixels from its home the pointer is put back: not in each frame, since it loses the fraction of a pixel that a slow hand has
    /// moved it on, and not much later, since the screen may end within the window.
    /// </summary>
    private const int Reach = 32;

    private X11Screen? _screen;
    private float _speed;

    /// <summary>The middle of the window. The pointer gets there while the first frames pass.</summary>
    private (int X, int Y) _home;

    /// <summary>Of the pointer after the last frame.</summary>
    private (int X, int Y) _place;
    private int _reads;
    private (Vector2 Corner, int Width, int Height) _window;

    /// <summary>Some desktops leave a hidden pointer where it is. Until it has moved, the counts are all there is.</summary>
    private bool _hasMoved;

    public bool IsHeld { get; private set; }

    /// <summary>Not while the desktop has it: a window that is dragged by its title would run after its own middle, out of sight.</summary>
    public void Hold()
    {
        if (OperatingSystem.IsLinux() && X11Screen.CanMovePointer) _screen ??= X11Screen.Find();
        // A button that was pressed in the window gives it the pointer, too.
        var isPressed = !Raylib.IsMouseButtonUp(MouseButton.Left) || !Raylib.IsMouseButtonUp(MouseButton.Right);
        if (!isPressed && _screen is { IsPointerTaken: true }) return;
        // It comes back in the middle. A window that had seen it elsewhere last would take the first click for one at that place.
        Raylib.SetMousePosition(Raylib.GetScreenWidth() / 2, Raylib.GetScreenHeight() / 2);
        Raylib.DisableCursor();
        (IsHeld, _reads, _hasMoved, _window) = (true, 0, false, FindWindow());
        _speed = OperatingSystem.IsWindows() && SystemParametersInfoW(GetMouseSpeed, 0, out var setting, 0) ? ToFactor(setting) : 1;
    }

    public void Release()
    {
        Raylib.EnableCursor();
        _screen?.MovePointer(0, 0);
        IsHeld = false;
    }

    /// <summary>Answers how far the pointer would have gone since the last frame: right and down.</summary>
    public Vector2 Read()
    {
        var counts = Raylib.GetMouseDelta() * _speed;
        if (_screen is null) return counts;
        if (_window != FindWindow())
        {
            // Its middle is elsewhere now. The window would turn the view on its way there, and then hold the pointer back for good.
            Release();
            Hold();
            return default;
        }

        var place = _screen.FindPointer();
        if (_reads++ < FirstReads)
        {
            _screen.MovePointer(0, 0);
            _home = _place = place;
            return default;
        }

        var (right, down) = (place.X - _place.X, place.Y - _place.Y);
        if ((right, down) == default) return _hasMoved ? default : counts;
        _place = place;
        var (x, y, width, height) = (place.X - _home.X, place.Y - _home.Y, Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        if (Math.Abs(x) >= Reach || Math.Abs(y) >= Reach)
        {
            _screen.MovePointer(-x, -y);
            _place = _home;
        }

        // Under Wayland a pointer that was outside the window comes in only now: no hand has gone all that way.
        var comesIn = !_hasMoved && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is not null;
        _hasMoved = true;
        return comesIn ? default : new Vector2(Follow(right, counts.X, x, width), Follow(down, counts.Y, y, height));
    }

    private static (Vector2 Corner, int Width, int Height) FindWindow() =>
        (Raylib.GetWindowPosition(), Raylib.GetScreenWidth(), Raylib.GetScreenHeight());

    /// <summary>In a slow frame the pointer may reach the window's edge. It stops there, the hand does not.</summary>
    /// <param name="fromHome">Where the way ended.</param>
    private static float Follow(int way, float counts, int fromHome, int size) =>
        Math.Abs(fromHome) * 2 >= size - 2 && MathF.Abs(counts) > Math.Abs(way) ? counts : way;

    /// <summary>From the notches of Windows' slider, of which the tenth is the usual one, to pixels for each count.</summary>
    internal static float ToFactor(int notch) => notch <= 2 ? notch / 32f : notch <= 10 ? (notch - 2) / 8f : (notch - 6) / 4f;

    [LibraryImport("user32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool SystemParametersInfoW(uint action, uint parameter, out int value, uint change);
}
