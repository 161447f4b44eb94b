using Client.Samples;
using Client.View;
using Engine;
using Tharnfall.Commands;

namespace Tharnfall.Gallery;

/// <summary>
/// Shows a screen with made-up things in it, or a template alone, and shows it anew when a file is saved. A mistake is written to the
/// terminal, and the last good picture stays.
/// </summary>
internal sealed class LiveView
{
    private const double Interval = 0.3;
    private const string Backdrop = "basin_view.png";

    private static readonly string[] Folders = ["ui", "texts", "databases"];

    private readonly Runtime _runtime;
    private readonly Action<ScreenStage> _show;
    private SceneObject? _shown;
    private Task<DateTime>? _look;
    private double _nextLook;
    private DateTime _seen;

    private LiveView(Runtime runtime, Action<ScreenStage> show) => (_runtime, _show) = (runtime, show);

    public static void Start(Runtime runtime, ScreenSample sample)
    {
        var hasScene = sample.IsOverLobby || sample.NewCreature is not null || sample.CreatureScene is not null;
        if (sample.NewCreature is { } creature) CreatureStage.ShowReward(runtime, creature);
        else if (sample.CreatureScene is { } scene) CreatureStage.Show(runtime, scene);
        else if (sample.IsOverLobby) LobbyStage.Show(runtime);
        Start(runtime, stage =>
        {
            if (!hasScene) AddBackdrop(stage);
            sample.Show(new SampleStage(ContentCommand.Types.Assemblies, stage.Templates, stage, stage.Game));
        });
    }

    public static void StartTemplate(Runtime runtime, string name) => Start(runtime, stage =>
    {
        AddBackdrop(stage);
        stage.ShowTemplate(name);
    });

    private static void Start(Runtime runtime, Action<ScreenStage> show)
    {
        var view = new LiveView(runtime, show) { _seen = FindNewest() };
        view.Show();
        runtime.InputPhase += view.Look;
    }

    private static DateTime FindNewest() => Folders
        .SelectMany(static folder =>
            new DirectoryInfo(Path.Combine(ContentFiles.Builder.ContentFolder, folder)).EnumerateFiles("*", SearchOption.AllDirectories))
        .Max(static file => file.LastWriteTimeUtc);

    /// <summary>Beside the frames, whose time somebody may measure.</summary>
    private void Look()
    {
        if (_look is null && _runtime.Clock.RealTime >= _nextLook) _look = Task.Run(FindNewest);
        if (_look is not { IsCompleted: true } look) return;
        (_look, _nextLook) = (null, _runtime.Clock.RealTime + Interval);
        // Files that an editor replaces just now are looked at again.
        if (!look.IsCompletedSuccessfully || look.Result <= _seen) return;
        _seen = look.Result;
        Show();
    }

    private void Show()
    {
        using var log = EngineLog.Record();
        SceneObject? root = null;
        try
        {
            _runtime.Content = null;
            WindowActionsStack.ClearAll();
            var stage = new ScreenStage(_runtime);
            root = stage.UiRoot;
            _show(stage);
        }
        catch (Exception exception)
        {
            EngineLog.Error(exception is ContentException ? exception.Message : exception.ToString());
        }

        var mistakes = log.Errors.ToList();
        // Where in the program a mistake of a file was noticed helps nobody.
        mistakes.ForEach(static mistake =>
            Console.Error.WriteLine(mistake.Contains(nameof(ContentException)) ? mistake.Split("\n   at ")[0] : mistake));
        var isBetter = mistakes.Count == 0 || _shown is null;
        (isBetter ? _shown : root)?.DestroyNow();
        if (isBetter) _shown = root;
    }

    private static void AddBackdrop(ScreenStage stage)
    {
        var picture = new SceneObject("Backdrop", stage.UiRoot.Transform);
        picture.AddComponent<RectTransform>().Stretch();
        var image = picture.AddComponent<Image>();
        (image.Sprite, image.BlocksInput) = (stage.Library.Load<Sprite>(Backdrop), false);
        picture.AddComponent<CoveringPicture>();
    }
}
