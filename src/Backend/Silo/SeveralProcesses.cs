using System.Net;
using Microsoft.Extensions.DependencyInjection;
using Orleans.Configuration;

namespace Backend.Silo;

/// <summary>Joins the processes that share a database to one backend.</summary>
internal static class SeveralProcesses
{
    /// <summary>Nothing here asks for a password: the port belongs on a private network.</summary>
    public const int Port = 11111;

    /// <summary>With two missed probes a dead process is given up after three seconds. Orleans's own values make it ten.</summary>
    private static readonly TimeSpan Pulse = TimeSpan.FromSeconds(1.5);

    public static ISiloBuilder UseSeveralProcesses(this ISiloBuilder silo, IPAddress address)
    {
        silo.Services
            .AddSingleton<IFatalErrorHandler, GivenUp>()
            .AddSingleton<MembershipTable>()
            .AddSingleton<IMembershipTable>(services => services.GetRequiredService<MembershipTable>())
            .AddSingleton<ILocalSiloDetails, SiloDetails>();
        return silo
            .Configure<ClusterOptions>(options => (options.ClusterId, options.ServiceId) = ("backend", "backend"))
            .ConfigureEndpoints(address, Port, gatewayPort: 0)
            .Configure<ClusterMembershipOptions>(options =>
            {
                options.NumMissedProbesLimit = 2;
                options.ProbeTimeout = Pulse;
                options.MaxProbeTimeout = Pulse;
                options.TableRefreshTimeout = Pulse;
                options.IAmAliveTablePublishTimeout = Pulse;

                // Whoever joins says when he started. By a clock that is five minutes behind that is too long ago, and he was sent away.
                options.EvictWhenMaxJoinAttemptTimeExceeded = false;
            })
            .Configure<SiloMessagingOptions>(options => options.ResponseTimeout = TimeSpan.FromSeconds(5));
    }
}
