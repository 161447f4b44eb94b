/*
 * Sets each destructible map object to the state that its row's health implies, and plays a sound
 * when one breaks. Rows without rules or with an index outside the map are skipped.
 */
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Shows what is broken and what stands again.</summary>
public sealed class DestructibleStateUpdater(Map map)
{
    private const string BreakSound = "event:/Map/Crumble";

    /// <summary>
    /// Starts as false, so what is already broken at the first update makes no sound.
    /// </summary>
    private readonly bool[] _stood = new bool[map.DestructibleObjects.Length];

    public void PostUpdate(GameState state, uint clientId)
    {
        var rows = state.WorldState.Destructible;
        for (var index = 0; index < rows.Count; index++)
        {
            var (id, row) = rows.At(index);
            if (state.RuleBook.Destructible[row.RulebookId] is not { } rules || rules.Index < 0
                || rules.Index >= map.DestructibleObjects.Length)
            {
                continue;
            }

            // Having a health component is what counts as standing; without one the object gets
            // the Restored state.
            var (barrier, stands) = (map.DestructibleObjects[rules.Index], state.WorldState.Health[id] is not null);
            barrier.SetState(stands ? DestructibleState.Normal : DestructibleState.Restored);
            if (_stood[rules.Index] && !stands) barrier.Runtime.Sound.PlayOnce(BreakSound, barrier.Position);
            _stood[rules.Index] = stands;
        }
    }
}
