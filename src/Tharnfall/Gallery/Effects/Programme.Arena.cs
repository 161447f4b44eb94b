using System.Numerics;
using Engine;
using Tharn.Common;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;
using Tharn.Sim.Systems;

namespace Tharnfall.Gallery;

internal sealed partial class Programme
{
    private Map Map => theatre.Scenery.Map;

    /// <summary>What a map itself does to a creature. Each sight waits for the rules, not for the picture.</summary>
    private IEnumerable<Act> Arena()
    {
        var id = theatre.Content.Game.Catalog.Tharns.MinBy(creature => creature.InitialBalance.Size)!.TharnDbId;
        var (tower, barrier) = (Map.Towers[0].Position, Map.DestructibleObjects[0]);
        var (spring, bush) = (Map.DamageZones[0].Transform.Position, Map.Bushes[0].Position);
        var front = barrier.Position + (barrier.Geometry!.Transform.Forward * 6);
        return
        [
            new Act(
                "arena-tower", id, TakeTower,
                When("rising", 0.1, duel => duel.Shown.Model.Towers[0].CaptureProgress > 0.6f),
                When("held", 1.5, duel => duel.Shown.Model.Towers[0].CaptureState == TowerCaptureState.Captured),
                When("wounded", 0.3, duel => duel.Shown.Model.Towers[0].WeakSpots.Any(IsWounded)))
            {
                Prepare = duel => Visit(duel, tower + new Vector3(-5, 0, 2), tower + new Vector3(0, 6, 0), 19),
            },
            new Act(
                "arena-barrier", id, duel => duel.Own.Fire(barrier.Position),
                When("hit", 0.1, duel => BarrierHealth(duel) is > 0 and < 0.8f), When("broken", 0.6, duel => BarrierHealth(duel) == 0))
            {
                Prepare = duel => Visit(duel, front, barrier.Position, 11),
            },
            new Act(
                "arena-spring", id, static _ => { },
                When("scalding", 1.5, duel => IsScalded(duel) && WorldOf(duel).Combat[duel.Own.Id]?.LastDamageTick > 0),
                When("calm", 3, duel => duel.Seconds > 3 && !IsScalded(duel)))
            {
                Prepare = duel => Visit(duel, spring + new Vector3(2, 0, 0), spring, 12),
            },
            new Act("arena-bush", id, static _ => { }, When("hidden", 1, IsHidden))
            {
                Seat = Seat.Player, Prepare = duel => duel.Own.Stand(bush, tower),
            },
            new Act("arena-start", id, static _ => { }, When("healing", 0.3, IsHealed)) { Prepare = GoHome },
        ];

        static Sight When(string name, double seconds, Func<Duel, bool> isThere) => new(name, null, seconds) { IsThere = isThere };

        static Tharn.Common.WorldState.TableSet WorldOf(Duel duel) => duel.Game.CurrentGameState.WorldState;

        static bool IsWounded(TowerWeakSpotModel cell) => cell.IsAlive && cell.CurrentHealth < cell.MaxHealth * 0.6f;

        static bool IsScalded(Duel duel) => WorldOf(duel).InDamageZone[duel.Own.Id] is not null;

        static bool IsHidden(Duel duel) => !AvatarHelpers.IsVisibleByEnemy(duel.Shown.Model.GameState, duel.Enemy.Id, duel.Own.Id);

        static bool IsHealed(Duel duel) => WorldOf(duel).HealingAreaTimer[duel.Own.Id] is { CanHeal: true }
            && WorldOf(duel).Health[duel.Own.Id] is { } health && health.CurrentHealth > health.MaxHealth * 0.91f;

        static float BarrierHealth(Duel duel) =>
            WorldOf(duel).Health[WorldOf(duel).Destructible.IdAt(0)] is { } health ? health.CurrentHealth / health.MaxHealth : 0;
    }

    /// <summary>The camera looks on from the side of the creature, and the enemy waits far away.</summary>
    private void Visit(Duel duel, Vector3 at, Vector3 sight, float distance)
    {
        duel.Own.Stand(at, sight);
        duel.Enemy.Stand(Map.Towers[^1].Position + new Vector3(0, 0, 30), sight);
        var way = Vector3.Transform(Vector3.Normalize((at - sight) with { Y = 0 }), Rotations.Yaw(35));
        duel.Outlook = (sight with { Y = at.Y + 7 } + (way * distance), sight);
    }

    private void GoHome(Duel duel)
    {
        var state = duel.Game.CurrentGameState;
        var area = state.GetSpawnZones(state.WorldState.TeamRef[duel.Own.Id]!.TeamId).Ally!;
        var start = Map.SpawnZones[area.SpawnZoneIndex].Transform.Position;
        Visit(duel, start * 0.95f, start, 22);
    }

    /// <summary>Taking a tower alone is slow, so the tour helps; then its cells lose half of their health.</summary>
    private static void TakeTower(Duel duel)
    {
        var state = duel.Game.CurrentGameState;
        var (id, tower) = state.WorldState.CaptureTower.At(0);
        if (tower.CaptureProgress is > 0.05f and < 0.55f) tower.CaptureProgress = 0.55f;
        if (tower.State != CapturePointState.Captured || state.Time < tower.OwnerChangedTick + 50) return;
        foreach (var (cell, spot) in state.WorldState.TowerWeakSpot)
        {
            if (spot.TowerId == id && state.WorldState.Health[cell] is { } health) health.CurrentHealth = health.MaxHealth / 2;
        }
    }
}
