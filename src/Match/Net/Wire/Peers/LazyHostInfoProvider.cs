using System.Net;
using Tharn.Common.Logger;

namespace Tharn.Net;

/// <summary>The names under which others find this game server.</summary>
public interface IHostInfoProvider
{
    string DnsHost { get; }

    string VelHost { get; }

    string ExtHost { get; }
}

/// <summary>Looks each name up when it is first asked for.</summary>
public sealed class LazyHostInfoProvider : IHostInfoProvider
{
    private string? _dnsHost;
    private string? _velHost;

    /// <summary>The machine's own name.</summary>
    public string DnsHost => _dnsHost ??= Logged("DNS HostName = ", Dns.GetHostName());

    /// <summary>The name that the operator set for this machine; empty without one.</summary>
    public string VelHost => _velHost ??= Logged("Environment variable vel_host = ", Environment.GetEnvironmentVariable("vel_host") ?? "");

    public string ExtHost => string.IsNullOrWhiteSpace(VelHost) ? DnsHost : VelHost;

    private static string Logged(string label, string value)
    {
        Log.Info(label + value);
        return value;
    }
}
