using Client.Tutorials;
using Client.View;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>The screens of <see cref="BattleOverlays"/>.</summary>
public sealed record BattleOverlayWindows(
    IIncomeDamageContainerWindow IncomeDamage, IMovingPointsContainerWindow MovingPoints, IMovingPointersWindow MovingPointers,
    IWeakSpotContainerWindow WeakSpots, IDamageNumbersWindow DamageNumbers, IPlayerControlsWindow Controls, IKillLogWindow KillLog,
    ITharnSelectWindow TharnSelect, IMatchStatisticWindow MatchStatistic, IPostCombatStatisticWindow PostCombatStatistic,
    IMatchResultWindow MatchResult,
    IDeathWindow Death, IKillCamWindow KillCam, IChooseSpawnPointWindow ChoosePoint, IMatchEndNotifyPopup MatchEndNotify)
{
    /// <summary>Shows or hides what belongs to the fight itself.</summary>
    public void ShowFight(bool show)
    {
        ReadOnlySpan<IExtendedWindow> fight = [IncomeDamage, MovingPoints, MovingPointers, WeakSpots, DamageNumbers, Controls, KillLog];
        foreach (var window in fight) window.SetShown(show);
    }
}

/// <summary>What <see cref="BattleOverlays"/> asks while it draws.</summary>
public sealed record BattleOverlayServices
{
    public required IBattleCameraView Camera { get; init; }

    public required IVisibilityResolver Visibility { get; init; }

    public required ITargetRegistry Targets { get; init; }

    /// <summary>With the bodies that are shown.</summary>
    public required ITharnWorld Physics { get; init; }

    public required KeyboardControls Keyboard { get; init; }

    /// <summary>Brings camera, visibility and zones to the model's current player, for those who only watch.</summary>
    public required Action<GameStateModel> Watch { get; init; }

    /// <summary>The HUD of the same fight: it hears of kills, and its bars follow the kill cam.</summary>
    public BattleHud? Hud { get; init; }

    public ITutorialModel Tutorial { get; init; } = new FakeTutorialModel();

    public required TharnSelectServices Selection { get; init; }

    /// <summary>With the places of the spawn zones.</summary>
    public Tharn.Sim.Physics.Objects.Map? Map { get; init; }

    /// <summary>The template with the picture for the choice of a place.</summary>
    public string? ChooseMinimap { get; init; }
}

/// <summary>
/// All that lies over a fight, over windows that are ready. Build it when the battle begins, and call the steps of what is
/// open once a frame: the fight's own, or those of the choice, the place, the kill cam, the table or the results.
/// </summary>
public sealed class BattleOverlays : IDisposable
{
    private readonly BattleOverlayWindows _windows;
    private readonly IncomeDamageContainerUpdater _incomeDamage;
    private readonly MovingPointsContainerUpdater _movingPoints;
    private readonly MovingPointersUpdater _movingPointers;
    private readonly DamageNumbersUpdater _damageNumbers;
    private readonly WeakSpotUpdater _weakSpots;
    private readonly KillLogUpdater _killLog;
    private readonly MatchEndNotifyUpdater _matchEndNotify;
    private readonly BattleInfoBarUpdater _placeInfoBar;
    private readonly MiniMapUpdater _placeMap;

    public BattleOverlays(BattleOverlayWindows windows, BattleOverlayServices services, GameState state, uint clientId)
    {
        _windows = windows;
        var camera = services.Camera;
        Controls = new PlayerControlsUpdater(windows.Controls, services.Keyboard);
        Selection = new TharnSelectUpdater(windows.TharnSelect, state, clientId, services.Tutorial, services.Selection);
        Statistic = new MatchStatisticUpdater(windows.MatchStatistic, state, clientId);
        PostCombat = new PostCombatStatisticUpdater(windows.PostCombatStatistic, services.Tutorial, state, clientId);
        KillCam = new KillCamUpdater(windows.KillCam, camera, services.Hud?.Bars, services.Watch, state, clientId);
        Places = new ChooseSpawnPointControlPointsUpdater(windows.ChoosePoint);
        _killLog = new KillLogUpdater(windows.KillLog, services.Hud?.Hud.MatchEndMessageUpdater, clientId, state);
        _incomeDamage = new IncomeDamageContainerUpdater(windows.IncomeDamage, camera);
        _movingPoints = new MovingPointsContainerUpdater(windows.MovingPoints, camera);
        _movingPointers = new MovingPointersUpdater(windows.MovingPointers, services.Visibility);
        _damageNumbers = new DamageNumbersUpdater(windows.DamageNumbers, services.Targets, camera.BattleCamera);
        _weakSpots = new WeakSpotUpdater(windows.WeakSpots, camera, services.Targets, services.Visibility, services.Physics);
        _matchEndNotify = new MatchEndNotifyUpdater(clientId, state);
        _placeInfoBar = new BattleInfoBarUpdater(windows.ChoosePoint.BattleInfoBar, state, clientId);
        _placeMap = new MiniMapUpdater(
            windows.ChoosePoint, camera, Places, new MiniMapPlayersUpdater(windows.ChoosePoint, services.Visibility), services.Map,
            services.ChooseMinimap);
    }

    public PlayerControlsUpdater Controls { get; }

    /// <summary>Ask it for the confirmed creature before the match moves on, and update it afterwards, while the choice is open.</summary>
    public TharnSelectUpdater Selection { get; }

    /// <summary>Update it while the table is open.</summary>
    public MatchStatisticUpdater Statistic { get; }

    /// <summary>Update it with the last state when the match is over.</summary>
    public PostCombatStatisticUpdater PostCombat { get; }

    /// <summary>Runs while the player is dead.</summary>
    public KillCamUpdater KillCam { get; }

    /// <summary>The towers on the map of places; it shows their hint.</summary>
    public ChooseSpawnPointControlPointsUpdater Places { get; }

    /// <summary>Before the match moves on, after the camera has written its part of the frame's input.</summary>
    public void PreUpdate(ref Sample input) => Controls.PreUpdate(ref input);

    /// <summary>In every state of the battle: whether the match ends for want of players.</summary>
    public void UpdateAlways(GameState state) => _matchEndNotify.UpdatePopup(_windows.MatchEndNotify, state);

    /// <summary>While the player fights, after the HUD.</summary>
    public void UpdateFight(GameStateModel model)
    {
        var (state, clientId) = (model.GameState, model.ClientId);
        _killLog.PostUpdate(state);
        Controls.PostUpdate(state, clientId);
        _incomeDamage.PostUpdate(state, clientId);
        _movingPoints.PostUpdate(state, clientId);
        _movingPointers.PostUpdate(model);
        _damageNumbers.PostUpdate(model);
        _weakSpots.PostUpdate(model);
    }

    /// <summary>While the player chooses a place.</summary>
    public void UpdatePlaces(GameState state, uint clientId)
    {
        _placeMap.PostUpdate(state, clientId);
        _placeInfoBar.Update(state, clientId, false);
    }

    public void Dispose()
    {
        _movingPoints.Dispose();
        Selection.Dispose();
        Statistic.Dispose();
        PostCombat.Dispose();
        _weakSpots.Dispose();
        _placeMap.Dispose();
    }
}
