using Engine;
using Tharn.Startup;

namespace Client.Startup;

/// <summary>
/// Players of some devices must be asked before anybody may recognise them by an advertising id. On this one there is none.
/// </summary>
public sealed class IdfaInitState(IStateAnalysis? analytics) : InitModelStateBase
{
    public override InitState State => InitState.InProgress;

    public override void Initialize()
    {
        analytics?.SendEvent("idfa_dialog", new Dictionary<string, bool> { ["should_be_shown"] = false }, flush: true);
        IsComplete = true;
    }
}
