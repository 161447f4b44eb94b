/*
 * Remembers whether the pointer is shown and whether it is locked. A setter does nothing when the
 * value is already held; otherwise it dispatches a call, and the field follows only if the device
 * answers true. A getter read straight after its setter may therefore still give the old value.
 */
namespace VX.NativeServices;

/// <summary>The device's pointer, where it has one. Changes are asked for, and hold once the device has agreed.</summary>
public sealed class CursorData(JniDispatcher device, Func<bool> isDesktop)
{
    private const int Arrow = 1000;
    private const int Nothing = 0;
    private const int NothingOnDesktop = -1;

    private volatile bool _isVisible;
    private volatile bool _isLocked;

    public CursorData(JniDispatcher device, Func<bool> isDesktop, bool isVisible, bool isLocked)
        : this(device, isDesktop) => (_isVisible, _isLocked) = (isVisible, isLocked);

    public bool Visible
    {
        get => _isVisible;
        set
        {
            // The desktop question is asked now, when the value is set, not when the dispatched
            // call runs.
            if (value != _isVisible)
                Ask("setPointerIcon", value ? Arrow : isDesktop() ? NothingOnDesktop : Nothing, () => _isVisible = value);
        }
    }

    public bool Locked
    {
        get => _isLocked;
        set
        {
            if (value != _isLocked) Ask("setPointerCapture", value, () => _isLocked = value);
        }
    }

    private void Ask(string method, object argument, Action agreed) => device.Dispatch(() =>
    {
        if (device.Call<bool>(PlatformManagement.Utils, method, argument)) agreed();
    });
}
