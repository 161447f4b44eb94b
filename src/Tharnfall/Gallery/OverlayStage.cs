using Client.Battle.Hud;
using Client.Battle.Overlays;
using Client.Screens;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Net.Gameplay;

namespace Tharnfall.Gallery;

/// <summary>What lies over the fight, each screen with something to show.</summary>
internal sealed class OverlayStage(BattleStage battle, ScreenStage screen)
{
    private static readonly RehearsedFight.Fighter[] Fighters =
    [
        new("Runa", true, FactionType.Red, 7840, 11200, 2100, 3000, 3), new("Nadir", false, FactionType.Red, 5200, 10400, 3200, 3600, 3.6f),
        new("Tavi", true, FactionType.Blue, 7300, 10400, 2100, 3600, 3.4f), new("Quill", false, FactionType.Default, 8600, 9800, 0, 0, 3.4f),
        new("Sable", false, FactionType.Default, 9000, 10200, 0, 0, 4), new("Ines", true, FactionType.Green, 9800, 9800, 900, 1200, 6),
    ];

    private readonly ITharnDb _tharns = screen.Game.TharnDb;
    private readonly RehearsedFight _fight = new(Fighters);

    /// <summary>What the gallery can be asked for.</summary>
    public static readonly string[] Names = ["choose", "controls"];

    public void Show(string name)
    {
        _fight.AddTeam(
            new(1, 16, 2480, 1, 0, 1, 6, 12), new(5, 17, 2910, 5, 42, 4, 5, 6), new(10, 18, 3120, 2, 0, 2, 10, 5), new(6, 14, 2055, 4, 0, 3, 7));
        var factory = new WindowFactory(screen.Templates, screen, true, _tharns);
        Action frame = name switch
        {
            "choose" => Choose(Open<ITharnSelectWindow>(factory)),
            _ => Control(Open<IPlayerControlsWindow>(factory)),
        };
        battle.Camera.AddComponent<Driver>().Frame = frame;
    }

    private static T Open<T>(WindowFactory factory) where T : class, IExtendedWindow
    {
        var window = (T)factory.CreateWindow<T>()!;
        while (!((IWindow)window).IsReady) Thread.Sleep(1);
        window.Show();
        return window;
    }

    private Action Choose(ITharnSelectWindow window)
    {
        var updater = new TharnSelectUpdater(window, _fight.State, RehearsedFight.ClientId, new FakeTutorialModel(), new TharnSelectServices());
        updater.PostUpdate(_fight.State, RehearsedFight.ClientId);
        window.Cards[2].IsSelected = true;
        return () => updater.PostUpdate(_fight.State, RehearsedFight.ClientId);
    }

    private Action Control(IPlayerControlsWindow window)
    {
        var updater = new PlayerControlsUpdater(window, new KeyboardControls(battle.Camera.Runtime.Input));
        battle.Camera.Runtime.Input.WantsMouseCaptured = true;
        updater.PostUpdate(_fight.State, RehearsedFight.ClientId);
        _fight.SetAbility(0, AbilityStage.FirstStage);
        _fight.SetAbility(1, AbilityStage.Cooldown, 200, 120);
        return () => updater.PostUpdate(_fight.State, RehearsedFight.ClientId);
    }

    private sealed class Driver : Component
    {
        public Action Frame = null!;

        protected override void OnUpdate() => Frame();
    }
}
