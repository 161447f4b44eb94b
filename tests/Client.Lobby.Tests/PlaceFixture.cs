    private sealed class FrameTime(Runtime runtime) : ITime
    {
        public double TimeScale { get; set; } = 1;

        public double UnscaledDeltaTime => runtime.Clock.UnscaledDeltaTime;

        public double ScaledTime => runtime.Clock.Time;

        public double UnscaledTime => runtime.Clock.UnscaledTime;

        public long ElapsedMilliseconds => (long)(UnscaledTime * 1000);

        public void ResetScaledTime()
        {
        }
    }

    private sealed class Screens : IWindowsStack
    {
        private readonly Dictionary<Type, object> _screens = [];

        public bool IsReady => true;

<<<<<<< HEAD
        public TScreen Get<TScreen>() where TScreen : class, IExtendedWindow
        {
            if (!_screens.TryGetValue(typeof(TScreen), out var screen)) _screens[typeof(TScreen)] = screen = WatchedScreen.Create<TScreen>();
            return (TScreen)screen;
        }

        public TScreen RegisterWindowForUsage<TScreen>() where TScreen : class, IExtendedWindow => Get<TScreen>();

        public TScreen RegisterPopupForUsage<TScreen>(PopupPriority priority, bool hideIfShown) where TScreen : class, IExtendedWindow => Get<TScreen>();
=======
        public T Get<T>() where T : class, IExtendedWindow
        {
            if (!_screens.TryGetValue(typeof(T), out var screen)) _screens[typeof(T)] = screen = ScreenStandIn.Create<T>();
            return (T)screen;
        }

        public T RegisterWindowForUsage<T>() where T : class, IExtendedWindow => Get<T>();

        public T RegisterPopupForUsage<T>(PopupPriority priority, bool hideIfShown) where T : class, IExtendedWindow => Get<T>();
>>>>>>> main

        public IWindowView RegisterWindowViewForUsage(string windowName, bool blockRaycast) => throw new NotSupportedException();

        public IWindowView RegisterPopupViewForUsage(string windowName, bool blockRaycast) => throw new NotSupportedException();

        public void ApplyStackWhenWindowsAreReady()
        {
        }

        public void ShowPopup(IExtendedWindow popup) => popup.Show();

        public void HidePopup(IExtendedWindow popup) => popup.Hide();

        public void ShowAllActive()
        {
        }

        public void HideAll()
        {
        }
    }
}
<<<<<<< HEAD

/// <summary>A screen that nobody has built, and what it was told.</summary>
public class WatchedScreen : ScreenStandIn
{
    public Dictionary<string, object?[]?> Told { get; } = [];

    public Dictionary<string, object> Answers { get; } = [];

    public static new T Create<T>() where T : class => Create<T, WatchedScreen>();

    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
    {
        Told[targetMethod!.Name] = args;
        var answer = base.Invoke(targetMethod, args);
        return Answers.GetValueOrDefault(targetMethod.Name, answer!);
    }
}
=======
>>>>>>> main
