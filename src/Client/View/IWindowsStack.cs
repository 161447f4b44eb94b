namespace Client.View;

/// <summary>Larger ones lie above smaller ones.</summary>
public enum PopupPriority
{
    Default = 0,
    AutoCraft = 500,
    AutoCraftTutorSlide = 1000,

    /// <summary>What explains a thing stands above the popup that the thing is in.</summary>
    Tooltip = 1500,

    /// <summary>What went wrong is told above whatever it went wrong in.</summary>
    Dialog = 2000,
    Spinner = 100500,
}

/// <summary>On a screen's interface: it lies above the usual popups, wherever it is used.</summary>
[AttributeUsage(AttributeTargets.Interface)]
public sealed class LiesAboveAttribute(PopupPriority priority) : Attribute
{
    public PopupPriority Priority => priority;
}

/// <summary>
/// Holds the screens that can be seen. A view state registers what it needs while the previous one is still on screen; once all of
/// it is ready, the stack is applied and the rest goes.
/// </summary>
public interface IWindowsStack
{
    bool IsReady { get; }

    /// <summary>A window is shown as soon as the view state takes over.</summary>
    T RegisterWindowForUsage<T>() where T : class, IExtendedWindow;

    /// <summary>A popup lies above all windows and waits until the view state shows it.</summary>
    /// <param name="priority">Counts only where it is higher than the screen's own: see <see cref="LiesAboveAttribute"/>.</param>
    /// <param name="hideIfShown">Else it stays as the previous view state has left it.</param>
    T RegisterPopupForUsage<T>(PopupPriority priority = PopupPriority.Default, bool hideIfShown = true) where T : class, IExtendedWindow;

    /// <summary>Always a new one, made of the template alone.</summary>
    IWindowView RegisterWindowViewForUsage(string windowName, bool blockRaycast);

    /// <inheritdoc cref="RegisterWindowViewForUsage"/>
    IWindowView RegisterPopupViewForUsage(string windowName, bool blockRaycast);

    /// <summary>
    /// The next view state has named all that it needs. Whatever is registered before the stack is applied is for another one, which
    /// opens in its place.
    /// </summary>
    void EndRegistration();

    void ApplyStackWhenWindowsAreReady();

    /// <summary>Shows it above all other popups.</summary>
    void ShowPopup(IExtendedWindow popup);

    void HidePopup(IExtendedWindow popup);

    /// <summary>Shows again what <see cref="HideAll"/> hid.</summary>
    void ShowAllActive();

    void HideAll();
}

/// <summary>Makes screens by their interface.</summary>
public interface IWindowFactory
{
    /// <summary>Null, and an error in the log, where nobody builds such a screen.</summary>
    IExtendedWindow? CreateWindow<T>() where T : class, IExtendedWindow;

    IWindowView CreateWindowView(string screenName, bool blockRaycast);
}
