using Engine;
using Tharn.Content;
using Tharn.Startup;

namespace Client.Startup;

/// <summary>
/// Makes the steps of every start-up. A service of the device that a process doesn't have is passed over.
/// </summary>
/// <param name="analytics">None in a process without a client.</param>
public sealed class InitModelStateFactory(IPrefabsProvider prefabs, IStateAnalysis? analytics, DeviceStartup? device = null)
{
    private static readonly Dictionary<string, object> NoParameters = [];

    public InitModelStateBase CreateIdleInitState() => new IdleInitState();

    public InitModelStateBase CreateTallyoInitState() => Start("TallyoInitState", static one => one.StartTallyo());

    public InitModelStateBase CreateAgeGateInitState() => Start("AgeGateInitState", static one => one.CheckAge());

    public InitModelStateBase CreateGdprInitState() => Start("GdprInitState", one => one.CheckAgreement(analytics));

    public InitModelStateBase CreateIdfaInitState() => new IdfaInitState(analytics);

    public InitModelStateBase CreateDidomiInitState() => Start("DidomiInitState", async one =>
    {
        await one.AskForConsent();
        Tell("DidomiEvent", "didomi_state", true);
    });

    public InitModelStateBase CreateOstrelInitState() => Count(
        "OstrelInitState", static one => Task.WhenAll(one.StartPublisher(), Task.Delay(one.PublisherTime)));

    public InitModelStateBase CreateTallyoAuthorizeState() => Start("TallyoAuthorizeState", static one => one.Authorize());

    public InitModelStateBase CreateFirebaseMessagingInitState() => Count("FirebaseMessagingInitState", static one => one.StartMessaging());

    public InitModelStateBase CreateResourceSystemInitState() => new ResourceSystemInitState(prefabs, analytics);

    public InitModelStateBase CreateVelCheatsInitState() => Pass("VelCheatsInitState", "vlecheats_state");

    public InitModelStateBase CreateAppsflyerInitState() => Count("AppsFlyerInitState", static one => one.StartAttribution());

    public InitModelStateBase CreateFacebookInitState() => Pass("FacebookInitState", "facebook_state");

    public InitModelStateBase CreateSupportInitState() => Count("SupportInitState", static one => one.StartSupport());

    public InitModelStateBase CreateBenchmarksInitState() => Pass("BenchmarksInitState", "benchmark_state");

    public InitModelStateBase CreateCheatsInitState() => Pass("CheatsInitState", "cheat_state");

    public InitModelStateBase CreateCompleteInitState() => new CompleteInitState();

    /// <summary>The statistics hear of it when the service has started.</summary>
    private InitModelStateBase Count(string name, Func<DeviceStartup, Task> start) => Start(name, async one =>
    {
        await start(one);
        analytics?.SendEvent(name, NoParameters);
    });

    private InitModelStateBase Start(string name, Func<DeviceStartup, Task> start) =>
        device is null ? new PassedInitState(name) : new ServiceInitState(name, () => start(device));

    /// <summary>For what players' builds don't start. The statistics hear of it.</summary>
    private PassedInitState Pass(string name, string parameter)
    {
        Tell(name, parameter, false);
        return new PassedInitState(name);
    }

    private void Tell(string name, string parameter, bool value) =>
        analytics?.SendEvent(name, new Dictionary<string, bool> { [parameter] = value });

    /// <summary>Stands where there is nothing to start.</summary>
    private sealed class PassedInitState : InitModelStateBase
    {
        private readonly string _name;

        public PassedInitState(string name) => (_name, IsComplete) = (name, true);

        public override InitState State => InitState.InProgress;

        public override string ToString() => _name;
    }
}
