using Engine;
using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Gives each accepted request a place and the first half of its creature.</summary>
public sealed class PreSpawnSystem(ITharnWorld world) : ExecutableSystem
{
    private const float FreeDistanceSquared = 25;
    private readonly TharnBuilder _builder = new();

    public override void Execute(GameState gs)
    {
        foreach (var (avatarId, request) in gs.WorldState.SpawnInput)
        {
            // One request that fails must not keep the others, already paid, waiting.
            try
            {
                PreSpawn(gs, avatarId, request);
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }
        }

        gs.WorldState.SpawnInput.Clear();
    }

    private void PreSpawn(GameState gs, uint avatarId, SpawnInput request)
    {
        var entity = gs.WorldState[avatarId]!;
        var avatar = entity.Avatar!;
        avatar.BodyIndex = -1;
        avatar.LastSpawnTick = gs.Time;
        if (gs.AnalyticsMetrics.GetPlayerMetrics(avatarId) is { } metrics) metrics.TharnSelectExitTick = gs.Time;

        if (request.SelectedSpawnPointId == 0 || !TrySpawnOnTower(gs, entity, avatar, request.SelectedSpawnPointId))
            SetTransformToDefaultSpawnZone(gs, entity, avatar);

        _builder.PreBuild(gs, entity, avatar, request.SelectedTharnItemId);
        gs.PlayerSpawnEvents.TrackPlayerSpawn(gs, avatarId);
    }

    private bool TrySpawnOnTower(GameState gs, Entity entity, Avatar avatar, uint towerId)
    {
        if (gs.WorldState.CaptureTower[towerId] is null) return false;
        if (gs.WorldState.TeamRef[towerId] is not { } owner || entity.TeamRef is not { } team || owner.TeamId != team.TeamId) return false;

        ICaptureTower? tower = null;
        var towers = world.Map!.Towers;
        for (var index = 0; index < towers.Count && tower is null; index++)
        {
            if (towers[index].EntityId == towerId) tower = towers[index];
        }

        var gameId = gs.RuleBook.Match[SingletonUtils.EntityId]!.GameId;
        if (tower is null)
        {
            Log.Error("Game " + gameId + ": onMap == null");
            return false;
        }

        var points = team.TeamId == gs.WorldState.TeamScore.IdAt(0) ? tower.Team1SpawnPoints : tower.Team2SpawnPoints;
        if (points.Count == 0)
        {
            Log.Error("Game " + gameId + ": cant find spawn point around tower, spawning at safeZone");
            return false;
        }

        var start = gs.Random!.Chance.Range(0, points.Count);
        var point = points[start];
        for (var i = 0; i < points.Count; i++)
        {
            point = points[(start + i) % points.Count];
            if (IsSpawnPointFree(gs, point.Position, entity.Id)) break;
        }

        PutDown(world, entity.AddBlockedTransform(point.Position, point.Rotation));
        avatar.LastSpawnPoint = towerId;
        return true;
    }

    private void SetTransformToDefaultSpawnZone(GameState gs, Entity entity, Avatar avatar)
    {
        var (areaId, area) = FindSpawnArea(gs, entity.TeamRef!.TeamId);
        avatar.LastSpawnPoint = areaId;
        var count = gs.RuleBook.SpawnArea[area.RulebookId]!.SpawnPointCount;
        var point = gs.RuleBook.SpawnPoint.CmpAt(0);
        for (var k = 0; k < count; k++)
        {
            // The points of an area are the rule-book entities right after it.
            point = gs.RuleBook.SpawnPoint[area.RulebookId + (uint)((area.NextSpawnPoint + k) % count) + 1]!;
            if (IsSpawnPointFree(gs, point.Position, entity.Id)) break;
        }

        PutDown(world, entity.AddBlockedTransform(point.Position, Rotations.Yaw(point.Rotation)));
        area.NextSpawnPoint = count > 0 ? (area.NextSpawnPoint + 1) % count : area.NextSpawnPoint + 1;
    }

    private static (uint Id, SpawnArea Area) FindSpawnArea(GameState gs, uint teamId)
    {
        foreach (var (id, area) in gs.WorldState.SpawnArea)
        {
            if (gs.WorldState.TeamRef[id]!.TeamId == teamId) return (id, area);
        }

        throw new InvalidOperationException($"Team {teamId} has no spawn area.");
    }

    private static bool IsSpawnPointFree(GameState gs, Vector3 point, uint avatarId)
    {
        foreach (var id in gs.WorldState.Avatar.Ids)
        {
            if (id == avatarId) continue;
            if (IsNear(gs.WorldState.CTransform[id], point) || IsNear(gs.WorldState.BlockedTransform[id], point)) return false;
        }

        return true;
    }

    private static bool IsNear(CTransform? other, Vector3 point) =>
        other is not null && Vectors.HorizontalDistanceSquared(other.Position, point) < FreeDistanceSquared;

    /// <summary>Sets the place on the ground below it.</summary>
    internal static void PutDown(ITharnWorld world, CTransform transform)
    {
        if (world.Raycast(
            transform.Position + 4 * Vector3.UnitY, -Vector3.UnitY, out HitInfo hit, 40, LayerIds.AllMask, ignoreTriggers: true))
        {
            transform.Position = hit.Point;
        }
    }
}
