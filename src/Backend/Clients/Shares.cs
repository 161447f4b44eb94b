using System.Net;
using System.Net.Sockets;
using Backend.Players;
using Nexarch.Common.Logging;

namespace Backend.Clients;

/// <summary>
/// What one address and one account may take, so that enough is left for all others. A house, a school or a whole provider can share an
/// address, so there is room for many.
/// </summary>
internal sealed class Shares(ClientLink link, TimeProvider? time = null)
{
    /// <summary>Each is kept for ever.</summary>
    public static readonly Rate NewPlayers = new(1000, 1);

    /// <summary>What one client may cost, in seconds as <see cref="Guest"/> counts them.</summary>
    public static readonly Rate Work = new(10, 1);

    /// <summary>What all clients of one address may ask together. One core answers five times as much.</summary>
    public static readonly Rate Requests = new(4000, 500);

    /// <summary>To greet a stranger costs more than most requests.</summary>
    private static readonly Rate Arrivals = new(2000, 50);

    /// <summary>A device seldom has new names for its language and its messages, and each is written down.</summary>
    private static readonly Rate DeviceNames = new(10, 1 / 600.0);

    private static readonly ILog Log = LastingLog.Of<Shares>();

    private readonly Places _places = new(link.MaxConnections, time);
    private readonly Allowances _arrivals = new(Arrivals, time);
    private readonly Allowances _newPlayers = new(NewPlayers, time);
    private readonly Allowances _accounts = new(Work, time);
    private readonly Allowances _requests = new(Requests, time);
    private readonly Allowances _deviceNames = new(DeviceNames, time);

    /// <summary>Null where nobody makes room for a newcomer.</summary>
    /// <param name="sendAway">Ends the connection, if somebody else gets its place.</param>
    public Guest? TryEnter(IPAddress address, Action sendAway, CancellationToken end)
    {
        var guest = new Guest(this, _places, address, sendAway, end);
        var entry = guest.Network is { } network && !_arrivals.Of(network).TrySpend()
            ? new Places.Entry(IsIn: false, Leaver: null, Places.DescribeCrowd(network))
            : _places.Enter(guest);
        if (entry.Trouble is { } trouble) Log.Warn(trouble);
        entry.Leaver?.SendAway();
        return entry.IsIn ? guest : null;
    }

    /// <inheritdoc cref="IPlaces.Describe"/>
    public IEnumerable<object> Describe() => _places.Describe();

    /// <summary>Throws what the client is told.</summary>
    public void AdmitNewPlayer(IPAddress address)
    {
        var network = NetworkOf(address);
        if (_newPlayers.Of(network).TrySpend()) return;
        Log.Warn($"Too many new players come from one address (address={network})");
        throw new InvalidRequestException("Too many new players come from your address. Try again later.");
    }

    /// <summary>Null for a balancer, behind which everybody may be.</summary>
    public string? FindNetwork(IPAddress address) => IsBalancer(address) ? null : NetworkOf(address);

    /// <summary>How much one player may ask and be told, wherever he has signed in.</summary>
    public Allowance WorkOf(string playerId) => _accounts.Of(playerId);

    /// <summary>How long one more request from the address has to wait.</summary>
    public TimeSpan Ask(IPAddress address) => IsBalancer(address) ? TimeSpan.Zero : _requests.Of(NetworkOf(address)).Spend();

    /// <summary>Whether the player's device may say again what it is called.</summary>
    public bool CanNameDevice(string playerId) => _deviceNames.Of(playerId).TrySpend();

    private bool IsBalancer(IPAddress address) => link.Balancers.Contains(Plain(address));

    private static IPAddress Plain(IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;

    /// <summary>
    /// A home has up to 65,536 networks of the newer kind, which begin alike. Phones of one provider can begin like that too: they share as
    /// they do an older address.
    /// </summary>
    private static string NetworkOf(IPAddress address) => Plain(address) is { AddressFamily: AddressFamily.InterNetworkV6 } newer
        ? $"{new IPAddress([.. newer.GetAddressBytes()[..6], .. new byte[10]])}/48"
        : Plain(address).ToString();
}
