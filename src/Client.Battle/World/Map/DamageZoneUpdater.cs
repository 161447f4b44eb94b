/*
 * Copies the state of each damage zone row to the map object that its rules point to: height on
 * every update, sound only when the active flag changes. Rows without rules, or with an index
 * outside the map's zones, are skipped.
 */
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Raises and sinks what hurts on the map. A zone that is not active is up and hurts.</summary>
public sealed class DamageZoneUpdater(Map map)
{
    public void PostUpdate(GameState state, uint clientId)
    {
        var rows = state.WorldState.DamageZone;
        for (var index = 0; index < rows.Count; index++)
        {
            var row = rows.CmpAt(index);
            if (state.RuleBook.DamageZone[row.RulebookId] is not { } rules || rules.Index < 0 || rules.Index >= map.DamageZones.Length)
                continue;
            var zone = map.DamageZones[rules.Index];
            zone.SetPosition(row.Height);
            if (zone.IsActive != row.isActive)
            {
                zone.IsActive = row.isActive;
                if (zone.GetComponent<SoundOnFxPlay>() is { } sound)
                {
                    if (row.isActive) sound.StopAudio();
                    else sound.PlayAudio();
                }
            }

            // With NextStateTick 200 and EffectsInterval 20, the effects are set at time 180,
            // ahead of the change.
            if (row.NextStateTick - rules.EffectsInterval == state.Time) zone.SetEffects();
        }
    }
}
