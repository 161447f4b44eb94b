using Client.Screens;
using Client.View;
using Session.Analytics;
using Session.Models;

namespace Client.Startup;

/// <summary>
/// Has the backend note that the player has accepted the terms, where the start-up has shown them. Whoever was not asked, or whose
/// acceptance is noted already, passes at once.
/// </summary>
public sealed class GdprAgreementViewState(BaseViewStateArgs viewArgs) : BaseViewState(viewArgs)
{
    private const string GdprEventName = "GdprEvent";

    private Task<MetaResponse>? _task;

    public override string StateId => "gdpr_agreement";

    protected override void RegisterWindows() => ViewArgs.WindowsStack.RegisterWindowForUsage<IResourcesLoadingWindow>();

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        var factory = ViewArgs.ViewStateFactory;
        if (applicationModel.State != ApplicationState.Idle)
        {
            if (_task is null or { IsCompleted: true }) SetNewState(factory.CreateMetaConnectingViewState());
            return;
        }

        var common = ViewArgs.PrefsDataProvider?.CommonData;
        var (metaData, required) = (applicationModel.MetaData!, 0);
        var isNoted = false;
        if (metaData.LatestPlayerSnapshot is { } player)
        {
            required = metaData.Catalog.LegalSettings.GdprVersion;
            isNoted = player.Profile.AppliedGdprAgreementVersion.TryGetValue(out var applied) && applied == required;
        }

        if (isNoted || common is not { GdprWasShown: true })
        {
            if (isNoted) Report("apply_response", required);
            ViewArgs.AnalyticsService?.SendAppLaunchFunnelEvent(
                AppLaunchFunnelEvent.GDPR, default, ("result", isNoted ? "accepted" : "skipped"));
            if (isNoted && common is not null) common.GdprWasShown = false;
            SetNewState(factory.CreateAdsProviderViewState());
        }
        else if (_task is null)
        {
            Report("send_apply_command", required);
            _task = metaData.ApplyGdprAgreement(required);
        }
        else if (_task.IsCompleted)
        {
            // It was refused, or got lost: begin anew.
            SetNewState(factory.CreateMetaConnectingViewState());
        }
    }

    private void Report(string step, int version) =>
        ViewArgs.AnalyticsService?.SendEvent(GdprEventName, new Dictionary<string, int> { [step] = version }, flush: true);
}

/// <summary>Tells whoever shows videos who is to be rewarded for them.</summary>
public sealed class AdsProviderInitViewState(BaseViewStateArgs viewArgs) : BaseViewState(viewArgs)
{
    public override string StateId => "ads_provider_init";

    protected override void RegisterWindows() => ViewArgs.WindowsStack.RegisterWindowForUsage<IResourcesLoadingWindow>();

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        ViewArgs.VideoAdsProvider.Initialize(applicationModel.MetaData?.PlayerId ?? "");
        ViewArgs.AnalyticsService?.SendAppLaunchFunnelEvent(AppLaunchFunnelEvent.AdsProviderInit, default);
        SetNewState(ViewArgs.ViewStateFactory.CreateLobbyLoadingViewState());
    }
}
