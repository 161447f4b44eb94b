/*
 * Defines the steps that work on abilities and on their hits, and the groups that run them. The
 * plain groups pass the rows of the world state to one subsystem at a time: a client's ability
 * step sees only its own abilities, while hits are handled alike on both sides. The lag
 * compensating group instead sorts abilities by ClientServerTickDelta, moves the time machine to
 * each past tick and runs its subsystems there, so that delta must have been set by the stage step
 * before.
 */
using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>A step of the abilities' tick; runs over all abilities before the next step does.</summary>
public abstract class AbilitySubSystem : SubSystemBase
{
    public abstract void Execute(uint abilityId, Ability ability);
}

/// <summary>Turns the targets that an ability found into consequences.</summary>
public abstract class AbilityHitSubSystem : SubSystemBase
{
    public abstract void Execute(uint abilityId, Ability ability, IReadOnlyList<AbilityHit> hits);
}

public class AbilitySubSystemGroup(string name, bool isServer) : ExecutableSubSystemGroupBase<AbilitySubSystem>(name, isServer)
{
    protected override void ServerExecute(GameState gs, AbilitySubSystem subSystem)
    {
        foreach (var (id, ability) in gs.WorldState.Ability) subSystem.Execute(id, ability);
    }

    protected override void ClientExecute(GameState gs, AbilitySubSystem subSystem, uint clientId)
    {
        foreach (var (id, ability) in gs.WorldState.Ability)
        {
            // A client's id is also the id of its avatar, so this leaves it only its own
            // abilities.
            if (ability.AvatarId == clientId) subSystem.Execute(id, ability);
        }
    }
}

public sealed class AbilityHitSubSystemGroup(string name, bool isServer) : ExecutableSubSystemGroupBase<AbilityHitSubSystem>(name, isServer)
{
    /// <summary>
    /// Reused for each ability to avoid allocation, so a subsystem must not keep the list beyond
    /// its call.
    /// </summary>
    private readonly List<AbilityHit> _hits = new(6);

    protected override void ServerExecute(GameState gs, AbilityHitSubSystem subSystem)
    {
        var table = gs.WorldState.AbilityHits;
        for (var i = 0; i < table.Count; i++)
        {
            var (id, hits) = table.At(i);
            // Hits can outlast their ability; without it there are no rules to apply.
            if (gs.WorldState.Ability[id] is not { } ability) continue;
            _hits.Clear();
            foreach (var hit in hits)
            {
                if (hit.Stage == ability.Stage) _hits.Add(hit);
            }

            // Subsystems rely on getting at least one hit.
            if (_hits.Count > 0) subSystem.Execute(id, ability, _hits);
        }
    }

    protected override void ClientExecute(GameState gs, AbilityHitSubSystem subSystem, uint clientId) => ServerExecute(gs, subSystem);
}

/// <summary>On the server, looks for each ability's targets where its player saw them.</summary>
public sealed class LagCompensatingAbilitySubSystemGroup(string name, bool isServer, ITimeMachine? timeMachine)
    : AbilitySubSystemGroup(name, isServer)
{
    private readonly TimeTravelMap _travelMap = new();

    /// <summary>
    /// Runs all subsystems for one past tick before going to the next, from the oldest to the
    /// present, so the world moves once per filled bucket. A step is therefore finished for its
    /// bucket only, not for all abilities, before the next step begins. The time machine is
    /// required here, even if there are no abilities.
    /// </summary>
    public override void Execute(GameState gs)
    {
        _travelMap.Refill(gs);
        try
        {
            for (var i = _travelMap.Buckets.Length - 1; i >= 0; i--)
            {
                var pairs = _travelMap.Buckets[i];
                if (pairs.Count == 0) continue;
                timeMachine!.TravelToTime(gs.Time - i);
                for (var k = 0; k < SubSystemCount; k++) Run(gs, SubSystems[k], pairs);
            }
        }
        finally
        {
            // The world must stand in the present again for whatever runs next, also after a
            // failure.
            timeMachine!.TravelToTime(gs.Time);
        }
    }

    /// <summary>
    /// Sets State itself, as the subsystems read the match from there. A failure is logged and
    /// costs the rest of this bucket for this subsystem; the next subsystem still runs.
    /// </summary>
    private static void Run(GameState gs, AbilitySubSystem subSystem, List<(uint Id, Ability Ability)> pairs)
    {
        subSystem.State = gs;
        try
        {
            foreach (var (id, ability) in pairs) subSystem.Execute(id, ability);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    /// <summary>The abilities by how many ticks ago their players saw the world.</summary>
    private sealed class TimeTravelMap
    {
        /// <summary>
        /// One bucket more than the greatest distance, because index 0 is the present.
        /// </summary>
        public readonly List<(uint Id, Ability Ability)>[] Buckets =
            Enumerable.Range(0, TimeMachine.MaxTravelDistance + 1).Select(_ => new List<(uint, Ability)>(40)).ToArray();

        public void Refill(GameState gs)
        {
            foreach (var bucket in Buckets) bucket.Clear();
            foreach (var (id, ability) in gs.WorldState.Ability)
            {
                var delta = ability.ClientServerTickDelta;
                if (delta < 0)
                {
                    Log.Warning(
                        "Tick delta is negative, this is weird and should not happen. "
                        + $"Player ID: {gs.WorldState.Client[ability.AvatarId]?.AccountId}. Present time: {gs.Time}. "
                        + $"Desired time: {gs.Time - delta}. Using present time...");
                }

                // The unsigned cast turns a negative delta into a huge one, so a single test
                // catches both ends. With 11 buckets, 10 goes to bucket 10, while 11 and -1 go to
                // bucket 0: too long a lag means the present, not the oldest tick.
                Buckets[(uint)delta < (uint)Buckets.Length ? delta : 0].Add((id, ability));
            }
        }
    }
}
