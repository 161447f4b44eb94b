using Engine;
using Tharn.Content;

namespace Tharn.Startup;

/// <summary>Every start-up begins with it.</summary>
public sealed class IdleInitState : InitModelStateBase
{
    public override InitState State => InitState.Idle;

    public override void Update(float deltaTime) => IsComplete = true;
}

/// <summary>Waits until templates can be loaded, and loads those that everybody needs.</summary>
/// <param name="analytics">None on servers and for bots.</param>
public sealed class ResourceSystemInitState(IPrefabsProvider prefabs, IStateAnalysis? analytics) : InitModelStateBase
{
    private static readonly Dictionary<string, string> NoParameters = [];

    private bool _initializeInvoked;

    public override InitState State => InitState.InProgress;

    public override void Update(float deltaTime)
    {
        if (IsComplete || !prefabs.IsReady) return;
        if (!_initializeInvoked) prefabs.Initialize(editorMode: false);
        _initializeInvoked = true;
        analytics?.SendEvent(nameof(ResourceSystemInitState), NoParameters, flush: false);
        IsComplete = true;
    }
}

/// <summary>Every start-up ends with it.</summary>
public sealed class CompleteInitState : InitModelStateBase
{
    public override InitState State => InitState.Complete;
}
