namespace Engine;

/// <summary>Hears of state changes, for analytics.</summary>
public interface IStateAnalysis
{
    /// <typeparam name="T">Numbers and switches are told as what they are, everything else by its text.</typeparam>
    /// <param name="flush">It must not wait for others.</param>
    void SendEvent<T>(string eventName, IReadOnlyDictionary<string, T> parameters, bool flush = false);
}

/// <summary>Marks that the main thread leaves on its way, so that a watcher can name where it hangs.</summary>
public static class AnrProfiler
{
    /// <summary>Null while nobody watches.</summary>
    public static Action<string>? Watcher { get; set; }

    public static void Sample(string tag) => Watcher?.Invoke(tag);
}

/// <summary>Home of <see cref="State{T}"/>, the base of every state machine.</summary>
public static class GenericContext
{
    /// <summary>
    /// A state, or the context that holds the current one: the context calls <see cref="BecomeContext"/> in its constructor. Each
    /// state hands over by itself with <see cref="SetNewState"/> and returns at once after that.
    /// </summary>
    /// <typeparam name="T">The machine's state base class, which derives from this one.</typeparam>
    public abstract class State<T> where T : State<T>
    {
        private readonly IStateAnalysis? _stateAnalysis;
        private readonly string _eventName;
        private readonly string _stateMachineName = $"[{typeof(T).Name}]: ";
        private readonly string _currentStateName;
        private T? _currentState;
        private Action<T>? _setExternalState;

        protected State() : this(null, "")
        {
        }

        protected State(IStateAnalysis? stateAnalysis, string eventName)
        {
            _stateAnalysis = stateAnalysis;
            _eventName = eventName;
            _currentStateName = GetType().Name;
        }

        /// <summary>The current state; only the context has one.</summary>
        public T Execute => _currentState!;

        /// <summary>This state became the current one.</summary>
        public virtual void OnEnter()
        {
        }

        /// <summary>This state stops being the current one.</summary>
        public virtual void OnExit()
        {
        }

        public void SetNewState(T newState)
        {
            var newName = newState.GetType().Name;
            var tag = $"{_stateMachineName}{_currentStateName} to {newName}";
            AnrProfiler.Sample(tag);
            EngineLog.Info(tag);
            newState._setExternalState ??= _setExternalState;
            _stateAnalysis?.SendEvent(_eventName, new Dictionary<string, string> { ["from"] = _currentStateName, ["to"] = newName }, false);
            (_setExternalState ?? throw new InvalidOperationException($"{_currentStateName} belongs to no context."))(newState);
            AnrProfiler.Sample(tag);
        }

        protected void BecomeContext() => _setExternalState = Install;

        private void Install(T newState)
        {
            _currentState?.OnExit();
            _currentState = newState;
            newState._setExternalState = Install;
            newState.OnEnter();
        }
    }
}
