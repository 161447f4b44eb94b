using Engine;
using Tharn.Content;
using Tharn.Startup;

namespace Client.Startup;

/// <summary>
/// Makes the steps of every start-up. A service of the device that the program doesn't have yet is passed over: who builds its step makes it
/// here, and asks for what the step needs in the constructor.
/// </summary>
/// <param name="analytics">None in a process without a client.</param>
public sealed class InitModelStateFactory(IPrefabsProvider prefabs, IStateAnalysis? analytics)
{
    public InitModelStateBase CreateIdleInitState() => new IdleInitState();

    public InitModelStateBase CreateTallyoInitState() => new PassedInitState();

    public InitModelStateBase CreateAgeGateInitState() => new PassedInitState();

    public InitModelStateBase CreateGdprInitState() => new PassedInitState();

    public InitModelStateBase CreateIdfaInitState() => new IdfaInitState(analytics);

    public InitModelStateBase CreateDidomiInitState() => new PassedInitState();

    public InitModelStateBase CreateOstrelInitState() => new PassedInitState();

    public InitModelStateBase CreateTallyoAuthorizeState() => new PassedInitState();

    public InitModelStateBase CreateFirebaseMessagingInitState() => new PassedInitState();

    public InitModelStateBase CreateResourceSystemInitState() => new ResourceSystemInitState(prefabs, analytics);

    public InitModelStateBase CreateVelCheatsInitState() => new PassedInitState();

    public InitModelStateBase CreateAppsflyerInitState() => new PassedInitState();

    public InitModelStateBase CreateFacebookInitState() => new PassedInitState();

    public InitModelStateBase CreateSupportInitState() => new PassedInitState();

    public InitModelStateBase CreateBenchmarksInitState() => new PassedInitState();

    public InitModelStateBase CreateCheatsInitState() => new PassedInitState();

    public InitModelStateBase CreateCompleteInitState() => new CompleteInitState();

    /// <summary>Stands where a step will be.</summary>
    private sealed class PassedInitState : InitModelStateBase
    {
        public PassedInitState() => IsComplete = true;

        public override InitState State => InitState.InProgress;
    }
}
