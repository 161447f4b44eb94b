using System.Reflection;
using Client.View;
using Engine;
using Session.Preferences;
using Tharn.Content;

namespace Client.Samples;

/// <summary>What a <see cref="ScreenSample"/> may use: it opens screens, and has the game's own records.</summary>
public sealed class SampleStage
{
    private const int MostWaits = 2000;

    private readonly IPrefabsProvider _templates;
    private readonly WindowFactory _windows;
    private readonly SceneObject _root;
    private readonly List<IWindow> _made = [];

    /// <param name="assemblies">Where screens are looked for.</param>
    /// <param name="services">Whatever screens ask for in their constructors, databases among them.</param>
    public SampleStage(
        IReadOnlyCollection<Assembly> assemblies, IPrefabsProvider templates, IUiRootProvider uiRoot, GameContent game,
        params ReadOnlySpan<object> services)
    {
        (_templates, Game, _root) = (templates, game, uiRoot.UiRoot);
        Pools = new UiPoolManager("Samples", _root.Transform, templates, editorMode: true);
        var databases = templates.GetPrefabSync(PrefabsProvider.CommonPrefabHubTemplate, _root)?.GetComponent<CommonPrefabHub>()?.Databases
            ?? [];
        _windows = new WindowFactory(assemblies, true,
            [templates, uiRoot, game.TharnDb, game.MapDb, game.Catalog, Pools, .. services, .. databases, PrefsDataProvider.InMemory()]);
    }

    public GameContent Game { get; }

    public UiPoolManager Pools { get; }

    /// <summary>Shows a screen. Fill it then, as its updater would.</summary>
    public T Open<T>() where T : class, IExtendedWindow
    {
        var window = Make<T>();
        window.Show();
        return window;
    }

    /// <summary>Makes a screen that another one shows later, such as the tooltips.</summary>
    public T Make<T>() where T : class, IExtendedWindow
    {
        var window = WhenReady((IWindow)(_windows.CreateWindow<T>()
            ?? throw new InvalidOperationException($"Nobody builds {typeof(T).Name}.")));
        _made.Add(window);
        return (T)window;
    }

    /// <summary>Makes a screen that is a template with a view model.</summary>
    public IWindowView MakeView(string template) => (IWindowView)WhenReady(_windows.CreateWindowView(template, true));

    /// <summary>Ends the screens, as whoever leaves a place does.</summary>
    public void Leave()
    {
        foreach (var window in _made)
        {
            window.Clear();
            ((IDisposable)window).Dispose();
        }

        _made.Clear();
    }

    /// <summary>For parts that belong to no screen.</summary>
    public T OpenTemplate<T>(string name) where T : Component => LoadTemplate(name).Instantiate(_root.Transform).GetComponent<T>()!;

    public SceneObject LoadTemplate(string name) =>
        _templates.GetPrefabSync(name, _root) ?? throw new FileNotFoundException($"\"{name}\" can't be shown; the log says why.");

    /// <summary>To press a button by its name, for what a screen shows only then.</summary>
    public Button FindButton(string name) => Find<Button>(name);

    public T Find<T>(string name) where T : Component => _root.GetComponentsInChildren<T>().First(part => part.Name == name);

    /// <summary>For what runs, such as a countdown.</summary>
    public void EachFrame(Action step) => KeyStep.Add(_root, step);

    private static IWindow WhenReady(IWindow window)
    {
        for (var waits = 0; !window.IsReady; waits++)
        {
            if (waits == MostWaits) throw new TimeoutException($"{window} does not get ready.");
            Thread.Sleep(1);
        }

        return window;
    }
}
