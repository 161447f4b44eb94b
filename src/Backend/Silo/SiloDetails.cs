using System.Net;
using Microsoft.Extensions.Options;
using Orleans.Configuration;

namespace Backend.Silo;

/// <summary>
/// Who this process is among the others. Of two at one address the higher generation is the later one. Orleans takes it from the clock
/// alone: after a clock was put back, a backend that started anew would take itself for dead until that time has come again.
/// </summary>
internal sealed class SiloDetails(
    IOptions<SiloOptions> silo, IOptions<ClusterOptions> cluster, IOptions<EndpointOptions> endpoint, MembershipTable membership)
    : ILocalSiloDetails
{
    public string Name => silo.Value.SiloName;

    public string ClusterId => cluster.Value.ClusterId;

    public string DnsHostName { get; } = Dns.GetHostName();

    public SiloAddress SiloAddress { get; } = SiloAddress.New(
        endpoint.Value.AdvertisedIPAddress,
        endpoint.Value.SiloPort,
        Math.Max(SiloAddress.AllocateNewGeneration(), membership.FindLastGeneration() + 1));

    /// <summary>Nobody comes in from outside.</summary>
    public SiloAddress GatewayAddress => null!;
}
