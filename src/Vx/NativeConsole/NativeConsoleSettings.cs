namespace VX.NativeConsole;

/// <summary>How an on-screen log console opens and what it keeps.</summary>
public sealed class NativeConsoleSettings
{
    /// <summary>Which entries open the console by themselves.</summary>
    public enum DisplayMode
    {
        None = 0,
        Errors = 1,
        Exceptions = 2,
        All = 3,
    }

    public enum Gesture
    {
        None = 0,
        TwoFingersSwipeDown = 1,
        TwoFingersSwipeUp = 2,
        TwoFingersSwipeLeft = 3,
        TwoFingersSwipeRight = 4,
        ThreeFingersSwipeDown = 5,
        ThreeFingersSwipeUp = 6,
        ThreeFingersSwipeLeft = 7,
        ThreeFingersSwipeRight = 8,
    }

    public DisplayMode PopupDisplayMode { get; set; } = DisplayMode.Exceptions;

    public int TrimCount { get; set; } = 1000;

    public Gesture OpenGesture { get; set; } = Gesture.ThreeFingersSwipeUp;

    /// <summary>The settings as a console plug-in reads them.</summary>
    public override string ToString() =>
        $$"""{"gesture":"{{OpenGesture}}","trimCount":{{TrimCount}},"displayMode":"{{PopupDisplayMode.ToString().ToLowerInvariant()}}"}""";
}
