namespace Tharn.Sim.Systems;

/// <summary>
/// One step of a match's tick. The server calls the first <see cref="Execute(GameState)"/>, a predicting client the second;
/// a system that overrides only one is inert on the other side.
/// </summary>
public abstract class ExecutableSystem
{
    public string Name { get; protected init; }

    protected ExecutableSystem() => Name = GetType().Name;

    public virtual void Execute(GameState gs)
    {
    }

    /// <param name="gs">The state being predicted.</param>
    /// <param name="clientId">The local player's avatar.</param>
    /// <param name="isRollback">The tick is simulated again after a correction.</param>
    public virtual void Execute(GameState gs, uint clientId, bool isRollback)
    {
    }
}

/// <summary>A system that wants to see the state once before the first tick.</summary>
public interface IInitExecutableSystem
{
    void Init(GameState gs, bool isServer);
}
