using System.Numerics;
using System.Reflection;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;
using Quaternion = System.Numerics.Quaternion;

namespace Client.Battle.Tests;

/// <summary>A rehearsed fight seen through the game's own templates, without a window.</summary>
public sealed class HudFixture : IDisposable, IUiRootProvider
{
    private static readonly RehearsedFight.Fighter[] Fighters =
    [
        new("Runa", true, FactionType.Red, 7840, 11200, 2100, 3000, 3),
        new("Nadir", false, FactionType.Green, 5200, 10400, 600, 1200, 3.6f),
        new("Tavi", true, FactionType.Blue, 7300, 10400, 2100, 3600, 3.4f),
        new("Quill", false, FactionType.Default, 8600, 9800, 0, 0, 3.4f),
    ];

    private readonly LogRecorder _log = EngineLog.Record();
    private readonly WindowFactory _factory;

    public HudFixture()
    {
        Runtime.Screen.Resize(1280, 720);
        // 160 of the 500 metres for which a map stands.
        var map = new TextSource { ["arena_minimap.prefab"] = """{ "rect": { "anchorMin": [0.34, 0.34], "anchorMax": [0.66, 0.66] } }""" };
        var library = new ContentLibrary(new TypeCatalog(
            typeof(HudWindow).Assembly, typeof(WindowFactory).Assembly, typeof(GameDb).Assembly),
            FolderSource.FindAbove("content"), map);
        Runtime.Content = library;
        UiRoot = library.Load<SceneObject>("uiroot.prefab").Instantiate();
        Fight = new RehearsedFight(Fighters);
        var view = new SceneObject("Camera").AddComponent<Camera>();
        Camera = new StillCamera(view);
        view.Transform.Position = new Vector3(0, 4, -10);
        _factory = new WindowFactory(
            library.Types.Assemblies, true, new PrefabsProvider(new DirectResourceProvider(library, Runtime)), this, Fight.Tharns, Camera,
            Build);
        Windows = new BattleHudWindows(Open<IHpWindow>(), Open<IDeathMarkerWindow>(), Open<IHudWindow>(), Open<IMiniMapWindow>());
    }

    public Runtime Runtime { get; } = new();

    public SceneObject UiRoot { get; }

    public Camera? UiCamera => null;

    public ITouchIndication? TouchIndicationWidget => null;

    public float ScaleFactor => 1;

    public MadeUpBuild Build { get; } = new();

    public RehearsedFight Fight { get; }

    public StillCamera Camera { get; }

    public BattleHudWindows Windows { get; }

    public IEnumerable<string> Errors => _log.Errors;

    public BattleHud Start() => new(
        Windows, new BattleHudServices(Camera, Fight, Fight, Fight.Connection, Fight.Tharns, null, "arena_minimap.prefab"), Fight.State,
            RehearsedFight.ClientId);

    public T Find<T>() where T : class => UiRoot.GetComponentInChildren<T>(true)!;

    /// <summary>All that is written on a part, from back to front.</summary>
    public static string[] Words(Component part) => [.. part.SceneObject.GetComponentsInChildren<Text>(true).Select(text => text.Value)];

    public void Wait(double seconds, Action? eachFrame = null)
    {
        for (; seconds > 0; seconds -= 0.02)
        {
            eachFrame?.Invoke();
            Runtime.Step(0.02);
        }
    }

    public void Dispose()
    {
        LocalizationWrapper.Localization = null;
        Runtime.Dispose();
        _log.Dispose();
    }

    /// <summary>Shows a screen once it has loaded.</summary>
    public T Open<T>() where T : class, IExtendedWindow
    {
        var window = _factory.CreateWindow<T>()!;
        for (var frame = 0; frame < 100 && !((IWindow)window).IsReady; frame++) Runtime.Step(0.02);
        window.Show();
        return (T)window;
    }
}

/// <summary>Stands where a test puts it.</summary>
public sealed class StillCamera(Camera camera) : IBattleCameraView
{
    public Camera BattleCamera => camera;

    public Vector3 CameraPivotRotatedOffset => default;

    public Quaternion CameraRotation { get; set; }

    public void InitializeCamera(Quaternion rotation) => throw new NotSupportedException();

    public void SetCameraSettings(TharnCameraSettings settings) => throw new NotSupportedException();

    public void UpdateCameraView(
        Vector3 avatarPosition, Quaternion avatarRotation, TargetInfo? targetInfo, float towerDistance, float closestTharnDistance,
        bool isZoomedIn, float deltaTime, bool preventTracking, float velocityMagnitude,
        bool isArtilleryMode) => throw new NotSupportedException();

    public void UpdateRotation(Vector2 delta)
    {
    }

    public Vector2 GetRelativeMovementVector(Vector2 movement) => movement;

    public void ShowDeathSequence() => throw new NotSupportedException();

    public void StopSequence() => throw new NotSupportedException();

    public void SetCameraActive(bool isActive) => throw new NotSupportedException();
}

/// <summary>Stands in for a view and writes down what it is told, as "Name(1, true)".</summary>
public class Recorder : DispatchProxy
{
    private readonly Dictionary<string, object?> _answers = [];

    public List<string> Calls { get; private set; } = [];

    public static (T View, List<string> Calls) Make<T>() where T : class
    {
        var view = Create<T, Recorder>();
        return (view, ((Recorder)(object)view).Calls);
    }

    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
    {
        var method = targetMethod!;
        if (!method.IsSpecialName) Calls.Add($"{method.Name}({Write(args!)})");
        if (method.ReturnType == typeof(void)) return null;
        if (method.IsSpecialName && _answers.TryGetValue(method.Name, out var known)) return known;
        var answer = method.ReturnType.IsInterface ? MakeInner(method.ReturnType)
            : method.ReturnType == typeof(string) ? "" : Activator.CreateInstance(method.ReturnType);
        return _answers[method.Name] = answer;
    }

    private static string Write(object?[] arguments) =>
        string.Join(", ", arguments.Where(argument => argument is string or not System.Collections.IEnumerable));

    private object MakeInner(Type type)
    {
        var inner = Create(type, typeof(Recorder));
        ((Recorder)inner).Calls = Calls;
        return inner;
    }
}

public sealed class MadeUpBuild : Tharn.Net.Gameplay.IEnvironmentTypeProvider
{
    public Tharn.Net.Gameplay.EnvironmentType EnvironmentType { get; set; }
}
