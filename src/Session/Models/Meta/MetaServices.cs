using System.Collections.Concurrent;
using Engine;
using Nexarch.Domain.Model.Catalogs;
using Session.Analytics;
using Session.Preferences;
using Tharn.Startup;

namespace Session.Models;

/// <summary>What the session with the backend stands on.</summary>
/// <param name="Preferences">Of this backend.</param>
public sealed record MetaServices(IMetaContext Context, Authenticator Authenticator, ISignInData Preferences, ITime Time)
{
    public IAnalyticsService? Analytics { get; init; }

    /// <inheritdoc cref="IMetaData.HasOwnBackend"/>
    public bool HasOwnBackend { get; init; }

    /// <summary>Those who look for a match meet others of the same lobby.</summary>
    public string LobbyId { get; init; } = "";

    /// <summary>Names where the catalog's file says which backend to take; empty to take the given one.</summary>
    public string ProxyAddress { get; init; } = "";

    public LaunchSettings.EnvironmentType Environment { get; init; }

    /// <summary>Counts the builds of the client, so that the backend can refuse old ones.</summary>
    public uint BuildNumber { get; init; }

    /// <summary>The player's, for the news.</summary>
    public Func<string> Language { get; init; } = static () => "English";

    /// <summary>Measures how far the regions are, into <see cref="ServerPings"/>.</summary>
    public Action<ConcurrentDictionary<string, long>, ICatalog>? PingRegions { get; init; }

    /// <summary>The device has kept a catalog, so that only what has changed is downloaded.</summary>
    public Func<bool> IsCatalogCashed { get; init; } = static () => false;

    /// <summary>Hears of each catalog before anybody signs in: it also has settings for this device.</summary>
    public Action<ICatalog>? CatalogReceived { get; init; }

    /// <summary>Hears who plays, before anything is known of him.</summary>
    public Action<string>? SignedIn { get; init; }

    /// <summary>What the device remembers of him since then.</summary>
    public Func<IPlayerAccountData?> Account { get; init; } = static () => null;

    /// <summary>Milliseconds by region.</summary>
    public ConcurrentDictionary<string, long> ServerPings { get; } = new();

    public void Report(AppLaunchFunnelEvent step, params (string Name, string Value)[] extra) =>
        Analytics?.SendAppLaunchFunnelEvent(step, Preferences.AuthOnStartMode, extra);
}
