using System.Numerics;
using Client.Battle;
using Engine;
using Tharn.Sim.Systems;

namespace Tharnfall.Gallery;

internal sealed partial class Programme
{
    private IEnumerable<Act> Bodies()
    {
        var (light, heavy) = (Creatures.First(), Creatures.Last());
        yield return new Act("body-light", light, Walk, See("step", BodyFxView.LightStep, 0.4));
        yield return new Act("body-heavy", heavy, Walk, See("step", BodyFxView.HeavyStep, 0.4));
        yield return new Act("body", light, ComeAndGo, See("fall", BodyFxView.Fall, 0.3), See("arrival", BodyFxView.Arrival, 0.3));
        yield return new Act("tower-cell", light, BreakCell, See("blast", "cell_blast.prefab", 0.25)) { Prepare = WalkToTower };

        static void Walk(Duel duel) => duel.Own.Input.MoveDirection = Vector2.UnitX;

        static void BreakCell(Duel duel)
        {
            var state = duel.Game.CurrentGameState.WorldState;
            foreach (var cell in state.TowerWeakSpot.Ids)
            {
                if (duel.Seconds > 0.5 && state.Health[cell] is { CurrentHealth: > 0 } health)
                    DamageUtils.CreateDamage(duel.Game.CurrentGameState, duel.Enemy.Id, cell, health.MaxHealth, 0, 0, 0);
            }
        }

        static void ComeAndGo(Duel duel)
        {
            if (duel.Seconds < 0.1) duel.Game.CheatHandler.Kill(duel.Enemy.Id, CheatKillCommandType.Self);
            else duel.Enemy.Spawn();
            if (duel.Game.CurrentGameState.WorldState.BlockedTransform[duel.Enemy.Id] is not { } place) return;
            var chest = place.Position + new Vector3(0, 2, 0);
            duel.Outlook = (chest + (Rotations.Forward(place.Rotation) * 10) + new Vector3(0, 3, 0), chest);
        }
    }
}
