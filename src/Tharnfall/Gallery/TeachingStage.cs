using Client.Battle;
using Client.Screens;
using Client.View;
using Engine;
using Tharn.Content;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>What explains the game: each hint of the battle, the slide shows and each kind of tooltip.</summary>
internal sealed class TeachingStage
{
    private static readonly Dictionary<string, Action<TeachingStage>> Scenes = new()
    {
        ["slides-play"] = stage => stage.Open<ITutorialWindow>().Show(),
        ["slides-strands"] = stage => stage.Open<IShardsTutorialWindow>().Show(ShardsTutorialPopup.DnaSlideNumber),
        ["slides-market"] = stage => stage.Open<IShardsTutorialWindow>().Show(ShardsTutorialPopup.BlackMarketSlideNumber),
        ["slides-factions"] = stage => stage.Open<IFactionTutorialWindow>().ShowFull(),
        ["slides-red"] = stage => stage.Open<IFactionTutorialWindow>().Show(FactionType.Red),
        ["slides-green"] = stage => stage.Open<IFactionTutorialWindow>().Show(FactionType.Green),
        ["slides-blue"] = stage => stage.Open<IFactionTutorialWindow>().Show(FactionType.Blue),
        ["swipe"] = stage => stage.ShowSwipe(),
    };

    private readonly BattleStage _battle;
    private readonly ScreenStage _screen;
    private readonly WindowFactory _factory;

    static TeachingStage()
    {
        foreach (var kind in TooltipStage.Kinds)
            Scenes["tooltip-" + kind] = stage => new TooltipStage(stage._screen, stage.Open<ICommonTooltipPopup>()).Show(kind);
        for (var type = TutorialFlagType.Running; type <= TutorialFlagType.HealingOnPointWithEnemy; type++)
        {
            var shown = type;
            Scenes["hint-" + type.ToString().ToLowerInvariant()] = stage => stage.ShowHint(shown);
        }
    }

    public TeachingStage(Runtime runtime, Kiln kiln)
    {
        _battle = new BattleStage(runtime, kiln);
        _battle.Show();
        _screen = new ScreenStage(runtime);
        _factory = new WindowFactory(
            ContentCommand.Types.Assemblies, true, _screen.Templates, _screen, _screen.Game.TharnDb, new PoolManager("Dots", false));
    }

    public static IReadOnlyCollection<string> Names => Scenes.Keys;

    public void Show(string name) => Scenes[name](this);

    private T Open<T>() where T : class, IExtendedWindow
    {
        var window = (T)_factory.CreateWindow<T>()!;
        while (!((IWindow)window).IsReady) Thread.Sleep(1);
        return window;
    }

    private void EachFrame(Action step) => _battle.Camera.Runtime.InputPhase += step;

    /// <summary>What a hint points at is an enemy's place.</summary>
    private void ShowHint(TutorialFlagType type)
    {
        new HudStage(_battle, _screen).Show();
        var (window, camera, target) = (Open<IBattleTutorialWindow>(), _battle.Camera, _battle.Animals[1].Transform);
        window.Show();
        window.Init(true);
        window.ShowFlag(type);
        var mark = type == TutorialFlagType.Shooting ? window.CreateTargetEnemyFlag() : window.TowerWeakSpotTargetFlag;
        mark.Height = 4;
        mark.SetActive(true);
        EachFrame(() =>
        {
            mark.UpdateWidget(target.Position, default, camera, false);
            window.NeutralPointSetPosition(target.Position, camera, type == TutorialFlagType.NeutralPoint);
            window.LavaFlagSetPosition(target.Position, camera, type == TutorialFlagType.Lava);
        });
    }

    private void ShowSwipe()
    {
        var area = _screen.Templates.GetPrefabSync("swipearea.prefab", _screen.UiRoot)!.Instantiate(_screen.UiRoot.Transform);
        var view = new SwipeView(area.GetComponent<SwipeProfileWidget>()!) { BaseRotation = 40, BaseSpeed = 0.03f };
        var stand = new SceneObject("Stand").Transform;
        stand.Position = _battle.Animals[0].Transform.Position;
        _battle.Animals[0].Transform.SetParent(stand, true);
        EachFrame(() => stand.Rotation = Rotations.FromEuler(0, view.Rotation, 0));
    }
}
