using System.Net;
using System.Net.Sockets;
using Backend.Players;
using Nexarch.Common.Logging;
using Nexarch.Sandbox;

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

    /// <summary>
    /// Among more of one network somebody always rests, unless they only look busy. So there, whoever doesn't play makes room.
    /// </summary>
    private const int Household = 100;

    /// <summary>Stands for all balancers in the place of a network.</summary>
    private const string Balanced = "balancers";

    private readonly int _mostOfOneNetwork = Math.Clamp(link.MaxConnections / 4, 1, 1000);

    /// <summary>Goes on evenly, whatever happens to the machine's clock.</summary>
    private readonly ServerTimeFactory _time = new(DateTime.UtcNow, time);

    /// <summary>By their network, in the order in which they came.</summary>
    private readonly Dictionary<string, List<Guest>> _guests = [];
    private int _count;
    private readonly Allowances _arrivals = new(Arrivals, time);
    private readonly Allowances _newPlayers = new(NewPlayers, time);
    private readonly Allowances _accounts = new(Work, time);
    private readonly Allowances _requests = new(Requests, time);
    private readonly Allowances _deviceNames = new(DeviceNames, time);

    public DateTime Now => _time.UtcNow;

    /// <summary>
    /// Where everything is taken, a newcomer gets somebody else's place: of his own network if that has its share, and otherwise of the one
    /// that has most idle ones. Null where nobody has to make room for him.
    /// </summary>
    /// <param name="sendAway">Ends the connection, if somebody else gets its place.</param>
    public Guest? TryEnter(IPAddress address, Action sendAway, CancellationToken end)
    {
        var guest = new Guest(this, address, sendAway, end);
        var place = guest.Network is { } network && !_arrivals.Of(network).TrySpend()
            ? new(IsThere: false, Leaver: null, Crowd(network))
            : TakePlace(guest);
        if (place.Trouble is { } trouble) Log.Warn(trouble);
        place.Leaver?.SendAway();
        return place.IsThere ? guest : null;
    }

    public void Leave(Guest guest)
    {
        lock (_guests) Remove(guest);
    }

    /// <inheritdoc cref="IPlaces.Describe"/>
    public IEnumerable<object> Describe()
    {
        lock (_guests)
        {
            return
            [
                new { From = "all", Connections = _count, SignedIn = _guests.Values.Sum(CountSignedIn), AtMost = link.MaxConnections },
                .. _guests.OrderByDescending(one => one.Value.Count).Take(20).Select(one => new
                {
                    From = one.Key, Connections = one.Value.Count, SignedIn = CountSignedIn(one.Value),
                    AtMost = one.Key == Balanced ? link.MaxConnections : _mostOfOneNetwork,
                }),
            ];
        }

        static int CountSignedIn(List<Guest> guests) => guests.Count(guest => guest.HasSignedIn);
    }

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
    private static string NetworkOf(IPAddress address) => Begin(address, 48);

    /// <summary>Each machine or phone has a network of its own, or shares one with its house.</summary>
    private static string HouseOf(IPAddress address) => Begin(address, 64);

    private static string Begin(IPAddress address, int bits) => Plain(address) is { AddressFamily: AddressFamily.InterNetworkV6 } newer
        ? $"{new IPAddress([.. newer.GetAddressBytes()[..(bits / 8)], .. new byte[16 - (bits / 8)]])}/{bits}"
        : Plain(address).ToString();

    private static string Crowd(string network) =>
        $"Too many connections come from one address; a load balancer is named with --balancers (address={network})";

    private Place TakePlace(Guest guest)
    {
        lock (_guests)
        {
            var own = guest.Network is null ? [] : _guests.GetValueOrDefault(guest.Network, []);
            var place = own.Count >= _mostOfOneNetwork ? Exchange(own.Find(one => !one.HasSignedIn), Crowd(guest.Network!))
                : _count >= link.MaxConnections ? FindAmongIdle(own.Count)
                : new(IsThere: true, Leaver: null, Trouble: null);
            if (place.Leaver is { } leaver) Remove(leaver);
            if (place.IsThere) Add(guest);
            return place;
        }
    }

    /// <param name="own">How many the newcomer's network has already.</param>
    private Place FindAmongIdle(int own)
    {
        var now = Now;
        // For a network that would then have as many, nobody goes: both would take the place from each other for ever. Behind a balancer
        // are many networks, of which only strangers go.
        var idle =
            from one in _guests
            let isBalanced = one.Key == Balanced
            where isBalanced || one.Value.Count > own + 1
            let end = isBalanced || one.Value.Count <= Household ? now : now + Guest.Pause
            select one.Value.FindAll(guest => guest.BusyUntil <= end && !(isBalanced && guest.HasSignedIn));
        var leaver = idle.MaxBy(all => all.Count)?.GroupBy(guest => HouseOf(guest.Address)).MaxBy(house => house.Count())
            ?.MinBy(guest => guest.BusyUntil);
        return Exchange(leaver, "All places for clients are taken. Idle ones make room for newcomers; "
            + $"\"operator connections\" tells more (places={_count})");
    }

    private static Place Exchange(Guest? leaver, string trouble) => new(leaver is not null, leaver, trouble);

    private void Add(Guest guest)
    {
        var network = guest.Network ?? Balanced;
        if (!_guests.TryGetValue(network, out var all)) _guests[network] = all = [];
        all.Add(guest);
        _count++;
    }

    private void Remove(Guest guest)
    {
        var network = guest.Network ?? Balanced;
        if (!_guests.TryGetValue(network, out var all) || !all.Remove(guest)) return;
        _count--;
        if (all.Count == 0) _guests.Remove(network);
    }

    /// <param name="Leaver">Who has to make room for it.</param>
    private readonly record struct Place(bool IsThere, Guest? Leaver, string? Trouble);
}
