/*
 * Decides whether the client reaches the backend through an address from a downloaded JSON
 * document, then moves on to ConnectingMetaState. OnEnter finishes at once where no document is
 * set; otherwise it starts Resolve, which downloads the text, lets FindUrl pick an entry and
 * stores host and port in the context. A failed download, unreadable JSON or a client that is not
 * chosen leads to Finish as well, only without a proxy address. OnExit initializes the context, so
 * the address has to be set before Finish changes the state.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Session.Analytics;
using Tharn.Common.Logger;
using Tharn.Startup;

namespace Session.Models;

/// <summary>
/// Asks a file on the web which way leads to the backend, where the settings name one. Whatever comes of it, the client then connects.
/// </summary>
public sealed class ProxyMetaState(MetaModel model) : MetaModelStateBase(model)
{
    /// <summary>The entry for all builds that have none of their own.</summary>
    private const string DefaultBuild = "Default";

    /// <summary>
    /// The classes below hold public fields, which the serializer skips unless IncludeFields is
    /// set; the converter lets the environment be written by name.
    /// </summary>
    private static readonly JsonSerializerOptions Json = new() { IncludeFields = true, Converters = { new JsonStringEnumConverter() } };

    public override MetaState State => MetaState.Connecting;

    public override void OnEnter()
    {
        var usesProxy = Services.ProxyAddress.Length > 0;
        Log.Info($"META STATIC {usesProxy} {Services.ProxyAddress}");
        Services.Report(AppLaunchFunnelEvent.MetaProxyResolving, ("result", usesProxy ? "true" : "skip"));
        // Not awaited: OnEnter returns while the download runs, and the state stays Connecting
        // until Resolve calls Finish.
        if (usesProxy) _ = Resolve();
        else Finish(("result", "skip"));
    }

    public override void OnExit() => Services.Context.Initialize();

    /// <summary>
    /// An exception and an unsuccessful status both become an empty text, which Resolve takes as
    /// "no proxy".
    /// </summary>
    private static async Task<string> Download(string uri)
    {
        try
        {
            using var client = new HttpClient();
            using var answer = await client.GetAsync(uri);
            return answer.IsSuccessStatusCode ? await answer.Content.ReadAsStringAsync() : "";
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            return "";
        }
    }

    private async Task Resolve()
    {
        var report = new List<(string, string)>();
        var text = await Download(Services.ProxyAddress);
        report.Add(("proxy_data_url", text.Length == 0 ? "empty" : Services.ProxyAddress));
        try
        {
            if (text.Length > 0 && FindUrl(text, report) is { } url)
            {
                // The first colon ends the host, so the entry must not begin with a scheme.
                // "host:8080" gives "host" and 8080; "host" alone, or a port that is no number,
                // gives port 0.
                var parts = url.Split(':');
                var port = parts.Length > 1 && int.TryParse(parts[1], CultureInfo.InvariantCulture, out var read) ? read : 0;
                Services.Context.SetProxyAddress(parts[0], port);
                Finish([.. report, ("url", parts[0]), ("result", "proxy")]);
                return;
            }
        }
        catch (Exception exception) when (exception is JsonException or NullReferenceException)
        {
            Log.Exception(exception);
            report.Add(("deserialization", "exception"));
        }

        Finish([.. report, ("result", "fallback")]);
    }

    /// <summary>Null when this client takes the usual way.</summary>
    private string? FindUrl(string text, List<(string Name, string Value)> report)
    {
        // The JSON text "null" yields null here; the next line then throws the
        // NullReferenceException that Resolve turns into the fallback.
        var proxy = JsonSerializer.Deserialize<MetaProxy>(text, Json)!;
        // Set before the draw, so it also holds for clients that go on without the proxy.
        Services.Context.SetCatalogFromCdn(proxy.CatalogFromCdn);
        // The draw is at least 0 and below 1: with a Rate of 0.25, a draw of 0.2 is chosen and 0.6
        // is not.
        var isChosen = Random.Shared.NextSingle() <= proxy.Rate;
        report.Add(("random", isChosen ? "true" : "false"));
        if (!isChosen) return null;

        report.Add(("platform", ClientPlatform.Name));
        if (proxy.Platforms.Find(entry => entry.Platform == ClientPlatform.Name) is not { } platform) return null;
        var number = Services.BuildNumber.ToString(CultureInfo.InvariantCulture);
        report.Add(("build", number));
        // The exact build number wins wherever it stands in the list; the default entry is looked
        // up only when that finds nothing.
        var build = platform.Builds.Find(entry => entry.Build == number) ?? platform.Builds.Find(entry => entry.Build == DefaultBuild);
        if (build is null) return null;
        report.Add(("build_preset", build.Build));
        report.Add(("environment", Services.Environment.ToString()));
        return build.Environments.Find(entry => entry.EnvironmentType == Services.Environment)?.Url;
    }

    /// <summary>
    /// OnEnter and Resolve both leave through here, so the outcome is reported before the next
    /// state begins.
    /// </summary>
    private void Finish(params (string, string)[] report)
    {
        Services.Report(AppLaunchFunnelEvent.MetaProxyResolved, report);
        SetNewState(new ConnectingMetaState(Model));
    }

    // The file.

    private sealed class MetaProxy
    {
        /// <summary>The share of the clients that use it, from 0 to 1.</summary>
        public float Rate = 0;
        public bool CatalogFromCdn = false;
        /// <summary>
        /// Stays empty when the document leaves it out; Find then returns null and the client takes
        /// the usual way.
        /// </summary>
        public List<MetaProxyPlatform> Platforms = [];
    }

    private sealed class MetaProxyPlatform
    {
        public string Platform = "";
        public List<MetaProxyBuild> Builds = [];
    }

    private sealed class MetaProxyBuild
    {
        public string Build = "";
        public List<MetaProxyEnvironment> Environments = [];
    }

    private sealed class MetaProxyEnvironment
    {
        /// <summary>
        /// An entry that names no environment counts as one for Production.
        /// </summary>
        public LaunchSettings.EnvironmentType EnvironmentType = LaunchSettings.EnvironmentType.Production;

        /// <summary>A host, and its port if that is another one than the backend's.</summary>
        public string Url = "";
    }
}
