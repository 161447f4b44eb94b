using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Session.Analytics;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>Gets the catalog before anybody signs in: it also says whether this client may play at all.</summary>
public sealed class CatalogReceivingMetaState(MetaModel model) : MetaModelStateBase(model)
{
    private const double RetryDelay = 3;

    /// <summary>An answer that takes longer is not waited for.</summary>
    private const double RecreateTaskDelay = 15;

    private Task<ICatalog>? _request;
    private Task<TharnCatalog>? _parsing;
    private double _requestTime = double.NegativeInfinity;

    public override MetaState State => MetaState.Connecting;

    public override void Update(TimeData timeData)
    {
        var waited = timeData.UnscaledRealTimeSinceStartUp - _requestTime;
        if (!Services.Context.IsConnected) SetNewState(new ConnectingMetaState(Model));
        else if (_parsing is { IsCompletedSuccessfully: true }) SetNewState(new AuthMetaState(Model, _parsing.Result.Raw));
        else if (_parsing is { IsCompleted: true }) Retry("tech/catalog_creation", _parsing.Exception);
        else if (_parsing is not null) return;
        else if (_request is { IsCompletedSuccessfully: true }) Take(_request.Result);
        else if (_request is { IsCompleted: true }) Retry("tech/catalog_exception", _request.Exception);
        else if (waited >= (_request is null ? RetryDelay : RecreateTaskDelay))
        {
            if (_request is not null) Log.Warning("Retry get catalog due to _recreateTaskTime passed");
            Services.Report(AppLaunchFunnelEvent.CatalogReceiving);
            (_requestTime, _request) = (timeData.UnscaledRealTimeSinceStartUp, Services.Context.GetCatalogTask());
        }
    }

    private void Take(ICatalog catalog)
    {
        Services.Report(AppLaunchFunnelEvent.CatalogReceived);
        Services.PingRegions?.Invoke(Services.ServerPings, catalog);
        SetAuthStartMode(catalog);
        Services.CatalogReceived?.Invoke(catalog);
        if (FindUpdateLink(catalog) is { } link)
        {
            Log.Info($"Client version is obsolete. Update link: {link}");
            Model.UpdateLink = link;
            SetNewState(new ObsoleteClientState(Model));
            return;
        }

        Services.Report(AppLaunchFunnelEvent.ClientVersionValidated);
        _parsing = Model.TakeCatalog(catalog);
    }

    private void Retry(string eventName, Exception? exception)
    {
        var message = exception?.InnerException?.Message ?? "Canceled";
        Log.Error($"The catalog can't be had: {message}");
        Services.Analytics?.SendEvent(eventName, new Dictionary<string, object> { ["success"] = false, ["message"] = message });
        (_request, _parsing) = (null, null);
    }

    /// <summary>Null for a build that may play.</summary>
    private string? FindUpdateLink(ICatalog catalog) =>
        catalog.Settings.GetStringOptional($"obsolete_version_android/{Services.BuildNumber}").GetOrElse(null);

    /// <summary>A part of the new installations begins without the device's own game service.</summary>
    private void SetAuthStartMode(ICatalog catalog)
    {
        var preferences = Services.Preferences;
        if (preferences.AuthOnStartMode != AuthOnStartMode.Empty) return;
        if (!catalog.Settings.GetDoubleOptional("auth_StartMode").TryGetValue(out var share))
        {
            Log.Error("There is no auth_StartMode in the catalog. Start with default auth mode.");
            return;
        }

        var isNative = share > 0 && Random.Shared.NextSingle() <= share;
        if (!isNative && preferences.PreferredToken == PreferredToken.Empty) Services.Authenticator.SetPreferredToken(PreferredToken.InstallToken);
        preferences.AuthOnStartMode = isNative ? AuthOnStartMode.WithNative : AuthOnStartMode.WithoutNative;
        Log.Info($"Random authentication {(isNative ? "WITH" : "WITHOUT")} native token");
    }
}
