/*
 * Copies simulated match state onto the shown bushes, damage zones and destructible objects. Zones
 * and destructibles are found through their rule book entry: its Index points into the map's
 * array, and a row without rules or with an index outside that array is skipped. Only the
 * destructible updater keeps a memory between calls, because its sound depends on what stood
 * before.
 */
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Lets the player look through the bush that he hides in.</summary>
public sealed class BushStateUpdater(Map map, uint clientId)
{
    public void PostUpdate(GameState state)
    {
        // A player without a row is in no bush; -1 matches no index, so every bush turns opaque.
        var own = state.WorldState.InBush[clientId]?.BushIndex ?? -1;
        for (var index = 0; index < map.Bushes.Length; index++) map.Bushes[index].SetTransparent(index == own);
    }
}

/// <summary>Raises and sinks what hurts on the map. A zone that is not active is up and hurts.</summary>
public sealed class DamageZoneUpdater(Map map)
{
    public void PostUpdate(GameState state, uint clientId)
    {
        var rows = state.WorldState.DamageZone;
        for (var index = 0; index < rows.Count; index++)
        {
            var row = rows.CmpAt(index);
            if (state.RuleBook.DamageZone[row.RulebookId] is not { } rules || rules.Index < 0 || rules.Index >= map.DamageZones.Length) continue;
            var zone = map.DamageZones[rules.Index];
            zone.SetPosition(row.Height);
            // Compared first, so that the sound starts or stops only when the state flips, not at
            // each update.
            if (zone.IsActive != row.isActive)
            {
                zone.IsActive = row.isActive;
                if (zone.GetComponent<SoundOnFxPlay>() is { } sound)
                {
                    if (row.isActive) sound.StopAudio();
                    else sound.PlayAudio();
                }
            }

            // True for a single tick value: with a next change at 300 and an interval of 20, the
            // effects are set at 280.
            if (row.NextStateTick - rules.EffectsInterval == state.Time) zone.SetEffects();
        }
    }
}

/// <summary>Shows what is broken and what stands again.</summary>
public sealed class DestructibleStateUpdater(Map map)
{
    private const string BreakSound = "event:/Map/Crumble";

    /// <summary>
    /// Starts all false, so what is already broken at the first call makes no sound.
    /// </summary>
    private readonly bool[] _stood = new bool[map.DestructibleObjects.Length];

    public void PostUpdate(GameState state, uint clientId)
    {
        var rows = state.WorldState.Destructible;
        for (var index = 0; index < rows.Count; index++)
        {
            var (id, row) = rows.At(index);
            if (state.RuleBook.Destructible[row.RulebookId] is not { } rules || rules.Index < 0 || rules.Index >= map.DestructibleObjects.Length) continue;
            var (barrier, stands) = (map.DestructibleObjects[rules.Index], state.WorldState.Health[id] is not null);
            barrier.SetState(stands ? DestructibleState.Normal : DestructibleState.Restored);
            // Needs the value of the previous call, so it must run before the next line overwrites
            // it.
            if (_stood[rules.Index] && !stands) barrier.Runtime.Sound.PlayOnce(BreakSound, barrier.Position);
            _stood[rules.Index] = stands;
        }
    }
}
