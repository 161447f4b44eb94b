using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>The screens of <see cref="BattleHud"/>.</summary>
public sealed record BattleHudWindows(IHpWindow Hp, IDeathMarkerWindow DeathMarkers, IHudWindow Hud, IMiniMapWindow MiniMap);

/// <summary>What <see cref="BattleHud"/> asks while it draws.</summary>
/// <param name="Map">With the places of the spawn zones; null draws no bases on the map.</param>
/// <param name="MinimapName">The template with the map's picture.</param>
public sealed record BattleHudServices(
    IBattleCameraView Camera, ITargetingController Targeting, IVisibilityResolver Visibility, IBadConnectionDataStorage Connection,
    ITharnDb Tharns, Map? Map = null, string? MinimapName = null);

/// <summary>
/// All that a player reads during a fight, over windows that are ready: own health, crosshair, score, towers, what acts on the creature,
/// the bars over the others and the map. Call its steps once a frame, each at its place.
/// </summary>
public sealed class BattleHud : IDisposable
{
    private readonly BattleHudServices _services;
    private readonly PlayerStatusUpdater _status;
    private readonly NotificationUpdater _notifications;
    private readonly MiniMapUpdater _miniMap;
    private readonly MiniMapControlPointsUpdater _towers;
    private readonly DeathMarkerUpdater _deathMarkers;
    private uint? _deaths;

    public BattleHud(BattleHudWindows windows, BattleHudServices services, GameState state, uint clientId)
    {
        _services = services;
        Hud = new HudUpdater(windows.Hud, services.Targeting, services.Connection, services.Tharns, state, clientId);
        Bars = new HpUpdater(windows.Hp, services.Camera, services.Visibility, services.Targeting);
        _status = new PlayerStatusUpdater(windows.Hud, services.Tharns);
        _notifications = new NotificationUpdater(windows.Hud);
        _towers = new MiniMapControlPointsUpdater(windows.Hud.TowerRow);
        _miniMap = new MiniMapUpdater(
            windows.MiniMap, services.Camera, new MiniMapControlPointsUpdater(windows.MiniMap),
            new MiniMapPlayersUpdater(windows.MiniMap, services.Visibility), services.Map, services.MinimapName);
        _deathMarkers = new DeathMarkerUpdater(windows.DeathMarkers, services.Camera);
    }

    /// <summary>The kill log tells its match-end messages of every kill.</summary>
    public HudUpdater Hud { get; }

    /// <summary>The kill cam drives them for the player whom it follows.</summary>
    public HpUpdater Bars { get; }

    /// <summary>When the player comes into the fight, again or for the first time.</summary>
    public void Return(GameState state, uint clientId)
    {
        // Behind the table he was in the fight all the time: what has happened there is news.
        if (state.WorldState.AvatarStatistic[clientId]?.Deaths != _deaths) Forget(state, clientId);
    }

    /// <summary>Nothing that has happened so far is news.</summary>
    public void Forget(GameState state, uint clientId)
    {
        _deaths = state.WorldState.AvatarStatistic[clientId]?.Deaths;
        Hud.Return();
        _notifications.Return(state, clientId);
    }

    /// <summary>Before the match moves on, once camera and controls have written the frame's input.</summary>
    public void PreUpdate(in Sample input) => Hud.PreUpdate(input);

    /// <summary>With the state to show, after targeting.</summary>
    /// <param name="state">The shown state.</param>
    /// <param name="clientId">The player's avatar.</param>
    /// <param name="deltaTime">Seconds of this frame, whatever the time scale.</param>
    public void PostUpdate(GameState state, uint clientId, double deltaTime)
    {
        Hud.PostUpdate(state, clientId, _services.Camera.BattleCamera, deltaTime);
        _status.PostUpdate(state, clientId);
        _notifications.PostUpdate(state, clientId);
        _miniMap.PostUpdate(state, clientId);
        _towers.ProcessUpdate(state, state.WorldState.TeamRef[clientId]?.TeamId ?? 0);
        _deathMarkers.ProcessUpdater(state, clientId);
    }

    /// <summary>Last, when camera and visibility are those of this frame: else the bars would lag behind their creatures.</summary>
    public void PostCameraUpdate(GameState state, uint clientId, bool firstBattle) =>
        Bars.ProcessUpdater(state, clientId, clientId, firstBattle);

    public void Dispose()
    {
        Bars.Dispose();
        _deathMarkers.Dispose();
        _towers.Dispose();
        _miniMap.Dispose();
    }
}
