using System.Numerics;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>From the world's ground plane onto a map of the given size.</summary>
public sealed class MapToMinimapProjector(Vector2 minimapSize)
{
    /// <summary>Metres that a map covers in each direction.</summary>
    public const float MapSize = 500;

    private readonly Vector2 _projectionMatrix = minimapSize / MapSize;

    public Vector2 Project(Vector3 position) => new Vector2(position.X, position.Z) * _projectionMatrix;
}

/// <summary>
/// Keeps a map's markers in step with the shown state: the small map of the battle or the one on which a player chooses a spawn.
/// </summary>
public sealed class MiniMapUpdater : IDisposable
{
    private readonly IMapWindow _mapWindow;
    private readonly IBattleCameraView _battleCameraView;
    private readonly Map? _map;
    private readonly BaseControlPointsUpdater _controlPointUpdater;
    private readonly MiniMapPlayersUpdater _playerUpdater;
    private uint _allyTeamId;
    private bool _initialized;

    public MiniMapUpdater(
        IMapWindow mapWindow, IBattleCameraView battleCameraView, BaseControlPointsUpdater controlPointUpdater,
        MiniMapPlayersUpdater playersUpdater, Map? map, string? mapName)
    {
        (_mapWindow, _battleCameraView, _map) = (mapWindow, battleCameraView, map);
        (_controlPointUpdater, _playerUpdater) = (controlPointUpdater, playersUpdater);
        mapWindow.CreateMap(mapName);
    }

    public void PostUpdate(GameState gameState, uint selfId)
    {
        if (!_initialized && _mapWindow.IsInitialized)
        {
            Init(gameState, selfId);
            _initialized = true;
        }

        _playerUpdater.ProcessUpdate(gameState, selfId, _battleCameraView.BattleCamera);
        _controlPointUpdater.ProcessUpdate(gameState, _allyTeamId);
    }

    public void Dispose()
    {
        _controlPointUpdater.Dispose();
        _playerUpdater.Dispose();
    }

    private void Init(GameState gameState, uint selfId)
    {
        _allyTeamId = gameState.WorldState.TeamRef[selfId]?.TeamId ?? 0;
        var (ally, enemy) = gameState.GetSpawnZones(_allyTeamId);
        var projector = new MapToMinimapProjector(_mapWindow.Size);
        _mapWindow.CreateHome(Project(ally), Project(enemy));
        _controlPointUpdater.Init(projector);
        _playerUpdater.Init(projector);

        Vector2 Project(Tharn.Common.RuleBook.SpawnArea? area) =>
            area?.SpawnZoneIndex is { } zone && zone >= 0 && zone < _map?.SpawnZones.Length
            ? projector.Project(_map.SpawnZones[zone].Transform.Position) : Vector2.Zero;
    }
}
