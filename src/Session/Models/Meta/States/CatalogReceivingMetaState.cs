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

    /// <summary>Nothing of it was on the device: only such times can be compared.</summary>
    private bool _isWhole;

    public override MetaState State => MetaState.Connecting;

    public override void Update(TimeData timeData)
    {
        var waited = timeData.UnscaledRealTimeSinceStartUp - _requestTime;
        if (!Services.Context.IsConnected)
        {
            SetNewState(new ConnectingMetaState(Model));
        }
        else if (_parsing is { IsCompletedSuccessfully: true })
        {
            SetNewState(new AuthMetaState(Model, _parsing.Result.Raw));
        }
        else if (_parsing is { IsCompleted: true })
        {
            Retry(_parsing.Exception);
        }
        else if (_parsing is not null)
        {
            return;
        }
        else if (_request is { IsCompletedSuccessfully: true })
        {
            Take(_request.Result, waited);
        }
        else if (_request is { IsCompleted: true })
        {
            Services.Analytics?.SendEvent("tech/catalog_exception",
                new Dictionary<string, object> { ["message"] = Describe(_request.Exception) }, flush: true);
            Retry(_request.Exception);
        }
        else if (waited >= (_request is null ? RetryDelay : RecreateTaskDelay))
        {
            if (_request is not null) Log.Warning("Retry get catalog due to _recreateTaskTime passed");
            Services.Report(AppLaunchFunnelEvent.CatalogReceiving);
            _isWhole = !Services.IsCatalogCashed();
            (_requestTime, _request) = (timeData.UnscaledRealTimeSinceStartUp, Services.Context.GetCatalogTask());
        }
    }

    /// <param name="seconds">That it took.</param>
    private void Take(ICatalog catalog, double seconds)
    {
        Services.Report(AppLaunchFunnelEvent.CatalogReceived);
        var figures = new Dictionary<string, object> { ["catalog_version"] = catalog.Version.Value };
        if (_isWhole) figures["time_ms"] = seconds * 1000;
        Services.Analytics?.SendEvent("tech/player_catalog_load", figures);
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

    private void Retry(Exception? exception)
    {
        Log.Error($"The catalog can't be had: {Describe(exception)}");
        (_request, _parsing) = (null, null);
    }

    private static string Describe(Exception? exception) => exception?.InnerException?.Message ?? "Canceled";

    /// <summary>Null for a build that may play. In a world of his own a player meets nobody for whom his could be too old.</summary>
    private string? FindUpdateLink(ICatalog catalog) => Services.HasOwnBackend
        ? null
        : catalog.Settings.GetOptional($"obsolete_version_android/{Services.BuildNumber}").GetOrElse(null)?.AsObject() as string;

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
        if (!isNative && preferences.PreferredToken == PreferredToken.Empty)
            Services.Authenticator.SetPreferredToken(PreferredToken.InstallToken);
        preferences.AuthOnStartMode = isNative ? AuthOnStartMode.WithNative : AuthOnStartMode.WithoutNative;
        Log.Info($"Random authentication {(isNative ? "WITH" : "WITHOUT")} native token");
    }
}
