namespace Session.Analytics;

/// <summary>The steps from the start of the program to the lobby, in their order.</summary>
public enum AppLaunchFunnelEvent
{
    Empty = 0,
    ApplicationStart = 1,
    MetaProxyResolving = 2,
    MetaProxyResolved = 3,
    Connecting = 4,
    Connected = 5,
    CatalogReceiving = 6,
    CatalogReceived = 7,
    ClientVersionValidated = 8,
    GetAuthFactors = 9,
    Authenticating = 10,
    GotAuthResponse = 11,
    Authenticated = 12,
    GDPR = 13,
    AdsProviderInit = 14,
    LobbyLoaded = 15,
}

/// <summary>What the steps are called where they are counted.</summary>
public static class LaunchFunnel
{
    private static readonly string[] Steps =
    [
        "empty", "01-applicationStart", "01.0.1-metaProxyResolving", "01.0.2-metaProxyResolved", "01.1-connecting", "02-connected",
        "02.1-catalogReceiving", "03-catalogReceived", "03.0.1-clientVersionValidated", "03.1-getAuthFactors", "03.2-authenticating",
        "03.3-gotAuthResponse", "04-authenticated", "04.1-gdpr", "04.2-adsProviderInit", "05-lobbyLoaded",
    ];

    public static string Write(AppLaunchFunnelEvent step) => Steps[(int)step];
}
