using VX.NativeConsole;

namespace Tharn.Common.Logger;

/// <summary>Reaches the on-screen console, if there is one, from the developer tools.</summary>
public static class NativeConsoleCheats
{
    private static NativeConsoleWrapper? _nativeConsoleWrapper;

    public static NativeConsoleSettings.DisplayMode DisplayMode
    {
        get => _nativeConsoleWrapper?.DisplayMode ?? NativeConsoleSettings.DisplayMode.None;
        set
        {
            if (_nativeConsoleWrapper is null)
            {
                Log.Error("Native console wan not initialized");
                return;
            }

            _nativeConsoleWrapper.DisplayMode = value;
        }
    }

    public static void SetNativeConsoleInstance(NativeConsoleWrapper? nativeConsoleWrapper) => _nativeConsoleWrapper = nativeConsoleWrapper;
}
