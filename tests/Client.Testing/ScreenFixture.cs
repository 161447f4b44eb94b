using System.Numerics;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Testing;

/// <summary>A window of 1280 by 720 without a display, with content made of texts.</summary>
public sealed class ScreenFixture : IDisposable, IUiRootProvider
{
    public const string GreetingTemplate =
        """
        { "name": "Greeting", "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] },
          "components": [{ "type": "GreetingWidget", "OkButton": "#ok" }],
          "children": [{ "id": "ok", "rect": { "size": [200, 80] }, "components": [{ "type": "Button" }, { "type": "Image" }] }] }
        """;

    private readonly LogRecorder _log = EngineLog.Record();

    public ScreenFixture()
    {
        Runtime.Screen.Resize(1280, 720);
        Types = new TypeCatalog(typeof(ScreenFixture).Assembly, typeof(WindowFactory).Assembly);
        UiRoot = new SceneObject("UiRoot");
        UiRoot.AddComponent<RectTransform>();
        UiRoot.AddComponent<Canvas>();
        WindowActionsStack.ClearAll();
    }

    public Runtime Runtime { get; } = new();

    public TypeCatalog Types { get; }

    public SceneObject UiRoot { get; }

    public Camera? UiCamera => null;

    public ITouchIndication? TouchIndicationWidget => null;

    public float ScaleFactor => 1;

    public IEnumerable<string> Errors => _log.Errors;

    public PrefabsProvider Serve(params (string Name, string Text)[] files)
    {
        var source = new TextSource();
        foreach (var (name, text) in files) source[name] = text;
        return new PrefabsProvider(new DirectResourceProvider(new ContentLibrary(Types, source), Runtime));
    }

    /// <summary>A whole click, from one frame to the next.</summary>
    public void Click(Vector2 point, Action duringFrame)
    {
        Runtime.Step(0.02);
        Runtime.Input.MoveMouse(point, default);
        Runtime.Input.SetKey(Key.MouseLeft, true);
        Runtime.Step(0.02);
        Runtime.Input.SetKey(Key.MouseLeft, false);
        var watcher = new SceneObject("Watcher").AddComponent<UpdateEntrance>();
        watcher.Updatables.Add(new Once(duringFrame));
        Runtime.Step(0.02);
        watcher.SceneObject.DestroyNow();
    }

    public void Dispose()
    {
        Runtime.Dispose();
        _log.Dispose();
    }

    private sealed class Once(Action action) : IUpdatable
    {
        public void Update() => action();

        public void OnQuit()
        {
        }

        public void OnPause(bool isPaused)
        {
        }
    }
}

public sealed class GreetingWidget : Component
{
    public Button? OkButton;
    public Text? Words;
}

public interface IGreetingPopup : IExtendedWindow
{
    UIMessage Ok { get; }

    UIMessage Close { get; }
}

public sealed class GreetingPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<GreetingWidget>(prefabsProvider, uiRootProvider, "greeting.prefab", true), IGreetingPopup
{
    public UIMessage Ok { get; } = new();

    protected override void OnWidgetInstantiate() => Widget.OkButton!.Clicked.AddListener(Ok.Set);
}

public interface IDatabaseWindow : IExtendedWindow
{
    string Name { get; }
}

public sealed class DatabaseWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IFormattable database)
    : BaseWindow<GreetingWidget>(prefabsProvider, uiRootProvider, "greeting.prefab", true), IDatabaseWindow
{
    public string Name => database.ToString("X", null);
}

public interface IUnbuiltWindow : IExtendedWindow;
