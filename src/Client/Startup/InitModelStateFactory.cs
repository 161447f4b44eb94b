using Engine;
using Tharn.Content;
using Tharn.Startup;

namespace Client.Startup;

/// <summary>
/// Makes the steps of every start-up. A service of the device that a process doesn't have is passed over.
/// </summary>
/// <param name="analytics">None in a process without a client.</param>
/// <param name="device">The same.</param>
public sealed class InitModelStateFactory(IPrefabsProvider prefabs, IStateAnalysis? analytics, DeviceStartup? device = null)
{
    public InitModelStateBase CreateIdleInitState() => new IdleInitState();

    public InitModelStateBase CreateTallyoInitState() => Start(null, static (one, _) => one.StartTallyo());

    public InitModelStateBase CreateAgeGateInitState() => Start(null, static (one, _) => one.CheckAge());

    public InitModelStateBase CreateGdprInitState() => Start(null, static (one, analytics) => one.CheckAgreement(analytics));

    public InitModelStateBase CreateIdfaInitState() => new IdfaInitState(analytics);

    public InitModelStateBase CreateDidomiInitState() => Start("DidomiEvent", static (one, _) => one.AskForConsent());

    public InitModelStateBase CreateOstrelInitState() => Start("OstrelInitState", static (one, _) => one.StartPublisher());

    public InitModelStateBase CreateTallyoAuthorizeState() => Start(null, static (one, _) => one.Authorize());

    public InitModelStateBase CreateFirebaseMessagingInitState() => Start("FirebaseMessagingInitState", static (one, _) => one.StartMessaging());

    public InitModelStateBase CreateResourceSystemInitState() => new ResourceSystemInitState(prefabs, analytics);

    public InitModelStateBase CreateVelCheatsInitState() => Pass("VelCheatsInitState", "vlecheats_state");

    public InitModelStateBase CreateAppsflyerInitState() => new PassedInitState();

    public InitModelStateBase CreateFacebookInitState() => Pass("FacebookInitState", "facebook_state");

    public InitModelStateBase CreateSupportInitState() => Start("SupportInitState", static (one, _) => one.StartSupport());

    public InitModelStateBase CreateBenchmarksInitState() => Pass("BenchmarksInitState", "benchmark_state");

    public InitModelStateBase CreateCheatsInitState() => Pass("CheatsInitState", "cheat_state");

    public InitModelStateBase CreateCompleteInitState() => new CompleteInitState();

    private InitModelStateBase Start(string? name, Func<DeviceStartup, IStateAnalysis?, Task> start) =>
        device is null ? new PassedInitState() : new ServiceInitState(name, () => start(device, analytics), analytics);

    /// <summary>For what players' builds don't start. The statistics hear of it.</summary>
    private PassedInitState Pass(string name, string parameter)
    {
        analytics?.SendEvent(name, new Dictionary<string, string> { [parameter] = "false" }, flush: false);
        return new PassedInitState();
    }

    /// <summary>Stands where there is nothing to start.</summary>
    private sealed class PassedInitState : InitModelStateBase
    {
        public PassedInitState() => IsComplete = true;

        public override InitState State => InitState.InProgress;
    }
}
