/*
 * Keeps systems in a fixed array and forwards either form of Execute to them in the order in which
 * they were added. As a group is itself a system, groups can be nested, and an exception is logged
 * by the innermost group around the member that threw.
 */
using System.Collections;
using Tharn.Common.Logger;

namespace Tharn.Sim.Systems;

/// <summary>Runs its members in order as if they were one system; one that throws does not stop the others.</summary>
public class ExecutableSystemGroup : ExecutableSystem, IEnumerable<ExecutableSystem>
{
    public const int Capacity = 20;
    protected readonly ExecutableSystem[] SubSystems = new ExecutableSystem[Capacity];

    public int SubSystemCount { get; private set; }

    public ExecutableSystemGroup(string name) => Name = name;

    /// <summary>
    /// There is room for Capacity members; one more throws IndexOutOfRangeException.
    /// </summary>
    public void Add(ExecutableSystem system) => SubSystems[SubSystemCount++] = system;

    public override void Execute(GameState gs)
    {
        for (var i = 0; i < SubSystemCount; i++)
        {
            try
            {
                SubSystems[i].Execute(gs);
            }
            catch (Exception failure)
            {
                // What the failed member had already changed in the state stays, and the members
                // after it run on that.
                Log.Exception(failure);
            }
        }
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        for (var i = 0; i < SubSystemCount; i++)
        {
            try
            {
                SubSystems[i].Execute(gs, clientId, isRollback);
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }
        }
    }

    /// <summary>
    /// Take leaves out the unused slots, which are null.
    /// </summary>
    public IEnumerator<ExecutableSystem> GetEnumerator() => SubSystems.Take(SubSystemCount).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
