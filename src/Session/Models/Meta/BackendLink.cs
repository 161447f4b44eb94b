using System.Security.Cryptography.X509Certificates;
using Nexarch.Gateway.Client;
using Nexarch.Gateways;
using Nexarch.Sandbox;
using Tharn.Common.Logger;

namespace Session.Models;

/// <summary>Says where a client's backend is.</summary>
public abstract record BackendLink
{
    /// <summary>Tells backends apart: what a client proves itself with to one of them is no other's business.</summary>
    public abstract string Name { get; }

    /// <summary>Null for a client that asks for the whole catalog each time.</summary>
    public ICatalogPartsStorage? CatalogStorage { get; init; }

    /// <param name="proxyAddress">Empty to go straight to the backend.</param>
    /// <param name="proxyPort">0 for the backend's own.</param>
    public abstract IGatewayConnectionFactory Connect(string proxyAddress, int proxyPort);
}

/// <summary>A backend in this process.</summary>
public sealed record EmbeddedBackend(IGatewayConnectionFactory Connections) : BackendLink
{
    public override string Name => "";

    public override IGatewayConnectionFactory Connect(string proxyAddress, int proxyPort) => Connections;
}

/// <summary>A backend that is reached over TLS.</summary>
/// <param name="TrustedRoots">Those of a backend without a public certificate; null for the machine's own authorities.</param>
public sealed record RemoteBackend(string Host, int Port, X509Certificate2Collection? TrustedRoots = null) : BackendLink
{
    private static readonly TimeSpan TcpTimeout = TimeSpan.FromSeconds(15);

    /// <summary>Hears of each connection.</summary>
    public IGatewayConnectionWatcher? Watcher { get; init; }

    public override string Name => $"{Host}:{Port}";

    public override IGatewayConnectionFactory Connect(string proxyAddress, int proxyPort)
    {
        var (host, port) = (proxyAddress.Length > 0 ? proxyAddress : Host, proxyPort > 0 ? proxyPort : Port);
        Log.Debug($"[MetaContext] address: '{host}' port:{port}");
        return new GatewayTlsConnectionFactory(host, port, TcpTimeout, Watcher, TrustedRoots);
    }
}
