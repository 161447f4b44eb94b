using System.Net;
using System.Net.Sockets;
using Backend.Players;
using Nexarch.Common.Logging;

namespace Backend.Clients;

/// <summary>
/// Lets new players in, but not all that one address can make up: each is kept for ever. A house shares an address, and behind a load
/// balancer everybody does, so there is room for many.
/// </summary>
internal sealed class Newcomers
{
    public const int AtOnce = 1000;

    private const long EachMs = 1000;
    private const int ManyNetworks = 10_000;

    private static readonly ILog Log = LogManager.Create<Newcomers>();

    /// <summary>When as many may come from there again as ever.</summary>
    private readonly Dictionary<string, long> _restedAt = [];

    /// <summary>Throws what the client is told.</summary>
    public void Admit(IPAddress address)
    {
        var (now, network) = (Environment.TickCount64, NetworkOf(address));
        lock (_restedAt)
        {
            if (_restedAt.Count >= ManyNetworks)
            {
                foreach (var (rested, _) in _restedAt.Where(one => one.Value <= now).ToList()) _restedAt.Remove(rested);
            }

            var restedAt = Math.Max(_restedAt.GetValueOrDefault(network), now);
            if (restedAt - now <= (AtOnce - 1) * EachMs)
            {
                _restedAt[network] = restedAt + EachMs;
                return;
            }
        }

        Log.Warn($"Too many new players come from one address (address={network})");
        throw new InvalidRequestException("Too many new players come from your address. Try again later.");
    }

    /// <summary>Whoever has one address of the newer kind has all that begin alike.</summary>
    private static string NetworkOf(IPAddress address) => address switch
    {
        { IsIPv4MappedToIPv6: true } => address.MapToIPv4().ToString(),
        { AddressFamily: AddressFamily.InterNetworkV6 } => new IPAddress([.. address.GetAddressBytes()[..8], .. new byte[8]]).ToString(),
        _ => address.ToString(),
    };
}
