using System.Collections;
using Tharn.Common.Logger;

namespace Tharn.Sim.Systems;

/// <summary>A member of a group that decides itself how its members run.</summary>
public abstract class SubSystemBase
{
    public string Name { get; }

    /// <summary>The state of the running tick, set by the group before each call.</summary>
    public GameState State = null!;

    /// <summary>Set when the member joins a group.</summary>
    public bool IsServer;

    protected SubSystemBase() => Name = GetType().Name;

    /// <summary>Whether a client runs the member too. A client's group drops the others.</summary>
    public abstract bool IsPredicted { get; }
}

public abstract class SubSystemGroupBase<TSubSystem> : ExecutableSystem, IEnumerable<TSubSystem> where TSubSystem : SubSystemBase
{
    protected readonly TSubSystem[] SubSystems = new TSubSystem[ExecutableSystemGroup.Capacity];
    protected readonly bool IsServer;

    public int SubSystemCount { get; private set; }

    protected SubSystemGroupBase(string name, bool isServer)
    {
        Name = name;
        IsServer = isServer;
    }

    public void Add(TSubSystem subSystem)
    {
        if (!IsServer && !subSystem.IsPredicted) return;
        SubSystems[SubSystemCount++] = subSystem;
        subSystem.IsServer = IsServer;
    }

    public IEnumerator<TSubSystem> GetEnumerator() => SubSystems.Take(SubSystemCount).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

public abstract class ExecutableSubSystemGroupBase<TSubSystem>(string name, bool isServer)
    : SubSystemGroupBase<TSubSystem>(name, isServer) where TSubSystem : SubSystemBase
{
    protected abstract void ServerExecute(GameState gs, TSubSystem subSystem);

    protected abstract void ClientExecute(GameState gs, TSubSystem subSystem, uint clientId);

    public override void Execute(GameState gs)
    {
        for (var i = 0; i < SubSystemCount; i++)
        {
            var member = SubSystems[i];
            member.State = gs;
            try
            {
                ServerExecute(gs, member);
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }
        }
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        for (var i = 0; i < SubSystemCount; i++)
        {
            var member = SubSystems[i];
            member.State = gs;
            try
            {
                ClientExecute(gs, member, clientId);
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }
        }
    }
}
