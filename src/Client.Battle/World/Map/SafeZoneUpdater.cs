using Engine;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Shows the borders around the spawns in the colours of their sides.</summary>
public sealed class SafeZoneUpdater(IBattleCameraView battleCameraView, Map map, ITharnWorld world)
{
    /// <summary>A safe zone belongs to the spawn that lies nearer than this.</summary>
    private const float Nearness = 100;

    public void Update(GameState gameState, uint clientId)
    {
        if (map.SafeZones.Length == 0) return;
        if (!map.SafeZones[0].IsInited) Init(gameState, clientId);
        var eyes = battleCameraView.BattleCamera.Transform.Position;
        foreach (var zone in map.SafeZones)
        {
            zone.UpdateView(eyes);
            // Asking lets the zone notice who comes and goes.
            for (var index = 0; index < world.Tharns.Count; index++) zone.IsTharnInZone(world.Tharns[index]);
        }
    }

    private void Init(GameState gameState, uint clientId)
    {
        var teamId = gameState.WorldState.TeamRef[clientId]?.TeamId ?? 0;
        if (gameState.GetSpawnZones(teamId).Ally is not { } area) return;
        var spawn = map.SpawnZones[area.SpawnZoneIndex].Transform.Position;
        foreach (var zone in map.SafeZones) zone.FirstInit(Vectors.HorizontalDistanceSquared(zone.Position, spawn) < Nearness * Nearness);
    }
}
