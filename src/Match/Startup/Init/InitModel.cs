using Tharn.Common.Logger;

namespace Tharn.Startup;

public enum InitState
{
    Idle = 0,
    InProgress = 1,
    Complete = 2,
}

/// <summary>One step of the start-up, spread over as many frames as it needs.</summary>
public abstract class InitModelStateBase
{
    public bool IsComplete { get; protected set; }

    public abstract InitState State { get; }

    /// <summary>By which the log knows it.</summary>
    public override string ToString() => GetType().Name;

    /// <summary>Once, before the first update.</summary>
    public virtual void Initialize()
    {
    }

    /// <param name="deltaTime">Seconds.</param>
    public virtual void Update(float deltaTime)
    {
    }
}

/// <summary>Runs the steps of the start-up one after the other, each for at least one frame. Update it until it is complete.</summary>
public sealed class InitModel
{
    private readonly Queue<InitModelStateBase> _states;
    private InitModelStateBase _currentState;

    public InitModel(IEnumerable<InitModelStateBase> states)
    {
        _states = new Queue<InitModelStateBase>(states);
        _currentState = _states.Dequeue();
    }

    public InitState State => _currentState.State;

    public void Update(float deltaTime)
    {
        if (_currentState.IsComplete)
        {
            if (!_states.TryDequeue(out var next)) return;
            _currentState = next;
            Log.Info($"Init state set to: {next}");
            next.Initialize();
        }

        _currentState.Update(deltaTime);
    }
}
