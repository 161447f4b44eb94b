using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Carries out the developers' wish to stand at a certain spawn point.</summary>
public sealed class CheatTeleportSystem(ITharnWorld world) : ExecutableSystem
{
    private readonly List<ITransform> _points = new(100);

    public override void Execute(GameState gs)
    {
        var requests = gs.WorldState.CheatTeleport;
        if (requests.Count == 0) return;

        foreach (var zone in world.Map!.SpawnZones) _points.AddRange(zone.SpawnPositions);
        foreach (var tower in world.Map.Towers)
        {
            _points.AddRange(tower.Team1SpawnPoints);
            _points.AddRange(tower.Team2SpawnPoints);
        }

        foreach (var (id, request) in requests)
        {
            if (_points.Count == 0 || gs.WorldState.CTransform[id] is not { } transform) continue;
            var point = _points[(int)((uint)request.SpawnPointIndex % (uint)_points.Count)];
            transform.Position = point.Position;
            transform.Rotation = point.Rotation;
            PreSpawnSystem.PutDown(world, transform);
        }

        requests.Clear();
        _points.Clear();
    }
}
