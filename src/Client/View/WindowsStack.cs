using System.Reflection;
using Tharn.Common.Logger;

namespace Client.View;

public sealed class WindowsStack(IWindowFactory windowFactory) : IWindowsStack
{
    private readonly List<IWindow> _activePopups = [];
    private readonly List<IWindow> _activeWindows = [];
    private readonly List<IWindow> _newWindows = [];
    private readonly List<NewPopupInfo> _newPopups = [];
    private readonly List<IWindow> _allHidden = [];
    private bool _hasAll;

    public bool IsReady
    {
        get
        {
            // Asking makes them load on: one slow window must not keep the popups from it.
            var windowsAreReady = _newWindows.TrueForAll(static window => window.IsReady);
            return _newPopups.TrueForAll(static info => info.Popup.IsReady) && windowsAreReady;
        }
    }

    public T RegisterWindowForUsage<T>() where T : class, IExtendedWindow
    {
        BeginRegistration();
        var window = _activeWindows.Find(static active => active is T) ?? Create<T>();
        if (!_newWindows.Contains(window)) _newWindows.Add(window);
        return (T)window;
    }

    public T RegisterPopupForUsage<T>(PopupPriority priority = PopupPriority.Default, bool hideIfShown = true)
        where T : class, IExtendedWindow
    {
        BeginRegistration();
        // One that the next state has already is not given twice: two dialogs would answer for one another.
        var popup = _activePopups.Find(active => active is T && !_newPopups.Exists(taken => taken.Popup == active));
        if (popup is { IsShown: true } && hideIfShown) popup.Hide();
        popup ??= Create<T>();
        var own = typeof(T).GetCustomAttribute<LiesAboveAttribute>()?.Priority ?? PopupPriority.Default;
        _newPopups.Add(new NewPopupInfo(popup, own > priority ? own : priority, _newPopups.Count, hideIfShown));
        return (T)popup;
    }

    public IWindowView RegisterWindowViewForUsage(string windowName, bool blockRaycast)
    {
        BeginRegistration();
        var view = windowFactory.CreateWindowView(windowName, blockRaycast);
        _newWindows.Add(view);
        return view;
    }

    public IWindowView RegisterPopupViewForUsage(string windowName, bool blockRaycast)
    {
        BeginRegistration();
        var view = windowFactory.CreateWindowView(windowName, blockRaycast);
        _newPopups.Add(new NewPopupInfo(view, PopupPriority.Default, _newPopups.Count, HidesIfShown: false));
        return view;
    }

    public void EndRegistration()
    {
        BeginRegistration();
        _hasAll = true;
    }

    public void ApplyStackWhenWindowsAreReady()
    {
        if (!IsReady)
        {
            Log.Error("calling ApplyStackWhenWindowsAreReady before resources loaded");
            return;
        }

        // What the player has opened in the old place while this one was loading goes with it.
        foreach (var info in _newPopups)
        {
            if (info is { HidesIfShown: true, Popup.IsShown: true }) info.Popup.Hide();
        }

        _newPopups.Sort();
        Replace(_activeWindows, _newWindows);
        Replace(_activePopups, _newPopups.ConvertAll(static info => info.Popup));
        _newWindows.Clear();
        _newPopups.Clear();
        _allHidden.Clear();
        _hasAll = false;
        for (var index = 0; index < _activeWindows.Count; index++) SetLayer(_activeWindows[index], index);
        NumberPopups();
        foreach (var window in _activeWindows) window.Show();
    }

    public void ShowPopup(IExtendedWindow popup)
    {
        if (popup is IWindow window && _activePopups.Remove(window)) _activePopups.Add(window);
        NumberPopups();
        popup.Show();
    }

    public void HidePopup(IExtendedWindow popup)
    {
        popup.Hide();
        if (popup is IWindow window) _allHidden.Remove(window);
    }

    public void ShowAllActive()
    {
        foreach (var window in _allHidden) window.Show();
    }

    public void HideAll()
    {
        _allHidden.Clear();
        HideShown(_activeWindows);
        HideShown(_activePopups);
    }

    private static void Replace(List<IWindow> active, List<IWindow> next)
    {
        foreach (var window in active)
        {
            window.Clear();
            if (!next.Contains(window)) ((IDisposable)window).Dispose();
        }

        active.Clear();
        active.AddRange(next);
    }

    private static void SetLayer(IWindow window, int layer) => ((ILayerSettableWindow)window).Layer = layer;

    /// <summary>Two places may be asked for in one frame, as by a click and the back key. The screens of the first go unseen.</summary>
    private void BeginRegistration()
    {
        if (!_hasAll) return;
        _hasAll = false;
        foreach (var window in _newPopups.ConvertAll(static info => info.Popup).Concat(_newWindows))
        {
            if (!_activeWindows.Contains(window) && !_activePopups.Contains(window)) ((IDisposable)window).Dispose();
        }

        _newWindows.Clear();
        _newPopups.Clear();
    }

    /// <summary>A screen that nobody can make is answered for, so that the view state gets on.</summary>
    private IWindow Create<T>() where T : class, IExtendedWindow =>
        (IWindow)(object)(windowFactory.CreateWindow<T>() ?? ScreenStandIn.Create<T>());

    private void NumberPopups()
    {
        for (var index = 0; index < _activePopups.Count; index++) SetLayer(_activePopups[index], _activeWindows.Count + index);
    }

    private void HideShown(List<IWindow> windows)
    {
        foreach (var window in windows)
        {
            if (!window.IsShown) continue;
            _allHidden.Add(window);
            window.Hide();
        }
    }

    private readonly record struct NewPopupInfo(IWindow Popup, PopupPriority Priority, int RegistrationOrder, bool HidesIfShown)
        : IComparable<NewPopupInfo>
    {
        public int CompareTo(NewPopupInfo other) => (Priority, RegistrationOrder).CompareTo((other.Priority, other.RegistrationOrder));
    }
}
