using Nexarch.Sandbox;

namespace Backend.Clients;

/// <summary>
/// Who is in. In a full house a newcomer gets the place of whoever has been idle longest, wherever he is; where nobody is idle, the address
/// with most clients gives one up, unless it has no more than a household.
/// </summary>
/// <remarks>
/// Three things follow. An address with more than a household is a crowd, and crowds hold at most half of a full house: beyond that, they
/// alone make room. Otherwise a few that are always busy could push all who rest around. Behind a balancer nobody can tell a crowd. So
/// those who haven't signed in there yet hold at most an eighth: beyond that, newcomers wait until one of them has, or has had ten seconds
/// for it. If they pushed each other out, whoever needs a second would never get in. And real clients who had to go come back at once. If
/// they were newcomers again, idle ones would push each other out all the time, and then those who play at a school: so the sooner they are
/// back, the longer somebody else has to have been idle.
/// </remarks>
internal sealed class Places
{
    private const int Household = 8;

    /// <summary>Whoever has asked for nothing that long is idle. Who looks for a match or at his squad asks oftener.</summary>
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(10);

    /// <summary>Longer than any, with what it has brought. Whoever plays asks for nothing.</summary>
    private static readonly TimeSpan Match = TimeSpan.FromMinutes(20);

    /// <summary>After that time those who had to go are newcomers again.</summary>
    private static readonly TimeSpan Absence = TimeSpan.FromSeconds(20);

    /// <summary>Their first attempt comes at once, and is in vain. With the next one they are back before their players notice.</summary>
    private static readonly TimeSpan FirstAttempt = TimeSpan.FromSeconds(2);

    private static readonly Comparer<Guest> ByIdleness =
        Comparer<Guest>.Create((one, other) => (one.BusyUntil, one.Number).CompareTo((other.BusyUntil, other.Number)));

    private static readonly Comparer<Network> BySize = Comparer<Network>.Create((one, other) =>
        one.Guests.Count != other.Guests.Count ? one.Guests.Count - other.Guests.Count : string.CompareOrdinal(one.Name, other.Name));

    private readonly int _most, _mostOfOneNetwork;

    /// <summary>Goes on evenly, whatever happens to the machine's clock.</summary>
    private readonly ServerTimeFactory _time;

    /// <summary>First comes whoever has been idle longest.</summary>
    private readonly SortedSet<Guest> _guests = new(ByIdleness);

    /// <summary>Those who came through a balancer and haven't signed in yet.</summary>
    private readonly SortedSet<Guest> _strangers = new(ByIdleness);

    /// <summary>The addresses with more than a household.</summary>
    private readonly SortedSet<Network> _crowds = new(BySize);
    private readonly Recollection<Network> _networks;
    private readonly Recollection<Player> _players;
    private long _entries;
    private int _inCrowds;

    public Places(int most, TimeProvider? time = null)
    {
        (_most, _mostOfOneNetwork) = (most, Math.Clamp(most / 4, 1, 1000));
        _time = new(DateTime.UtcNow, time);
        _networks = new(static name => new(name), network => network.Guests.Count == 0 && network.IsNewAgainAt <= Now);
        _players = new(static _ => new(), player => player.Newest is null && player.PlaysUntil <= Now);
    }

    private DateTime Now => _time.UtcNow;

    public static string DescribeCrowd(string network) =>
        $"Too many connections come from one address; a load balancer is named with --balancers (address={network})";

    public Entry Enter(Guest guest)
    {
        lock (_guests)
        {
            // Whoever comes through a balancer may be alone at his address.
            var own = guest.Home = guest.Network is null ? new("") : _networks.Of(guest.Network);
            var entry = own.Guests.Count >= _mostOfOneNetwork
                ? Exchange(own.Guests.FirstOrDefault(one => !one.HasSignedIn), DescribeCrowd(own.Name))
                : _guests.Count < _most ? new(IsIn: true, Leaver: null, Trouble: null)
                : Exchange(
                    FindLeaver(guest),
                    "All places for clients are taken. Newcomers get the place of whoever has been idle longest, or one of the address with "
                    + $"most clients; \"operator connections\" names it (places={_most})");
            if (entry.Leaver is { } leaver) Remove(leaver);
            if (!entry.IsIn) return entry;
            (guest.Number, guest.BusyUntil) = (_entries++, FindEndOfPause(guest));
            Add(guest);
            return entry;
        }
    }

    public void Leave(Guest guest)
    {
        lock (_guests)
        {
            Remove(guest);
            SignOut(guest);
        }
    }

    public void NoteRequest(Guest guest)
    {
        lock (_guests)
        {
            // Otherwise a few who never sign in, and ask for the time, would keep all newcomers out.
            if (_strangers.Contains(guest)) return;
            if (guest.PlayerId is { } id && (_players.Of(id).Newest ??= guest) != guest) return;
            KeepBusy(guest, FindEndOfPause(guest));
        }
    }

    /// <summary>
    /// From then on the account is busy here alone: nobody plays on two connections, and whoever has lost his line in a match plays on.
    /// </summary>
    public void NoteSignIn(Guest guest, string playerId)
    {
        lock (_guests)
        {
            SignOut(guest);
            guest.PlayerId = playerId;
            var (player, soon) = (_players.Of(playerId), Now + Pause);
            if (player.Newest is { } last && last.BusyUntil > soon) Sort(last, soon);
            player.Newest = guest;
            Sort(guest, FindEndOfPause(guest));
            KeepBusy(guest, player.PlaysUntil);
        }
    }

    public void NoteMatch(Guest guest, string match)
    {
        lock (_guests)
        {
            var player = _players.Of(guest.PlayerId!);
            (player.LastMatch, player.PlaysUntil) = (match, Now + Match);
            KeepBusy(player.Newest ??= guest, player.PlaysUntil);
        }
    }

    /// <summary>A result can take its time: he may play the next match by then.</summary>
    public void NoteResult(Guest guest, string match)
    {
        lock (_guests)
        {
            var player = _players.Of(guest.PlayerId!);
            if (player.LastMatch != match) return;
            player.PlaysUntil = Now;
            if (player.Newest is { } newest) Sort(newest, FindEndOfPause(newest));
        }
    }

    /// <inheritdoc cref="IPlaces.Describe"/>
    public IEnumerable<object> Describe()
    {
        Guest[] all;
        lock (_guests) all = [.. _guests];
        var networks = all.GroupBy(static guest => guest.Network).OrderByDescending(Enumerable.Count).Take(20);
        return
        [
            Tell("all", all, _most),
            .. networks.Select(one => Tell(one.Key ?? "balancers", one, one.Key is null ? _most : _mostOfOneNetwork)),
        ];

        static object Tell(string from, IEnumerable<Guest> guests, int atMost) =>
            new { From = from, Connections = guests.Count(), SignedIn = guests.Count(static guest => guest.HasSignedIn), AtMost = atMost };
    }

    /// <summary>Whoever had to go comes back through a balancer as a newcomer. If they were idle so soon, they would take turns.</summary>
    private DateTime FindEndOfPause(Guest guest) => Now + (guest.Network is null && guest.HasSignedIn ? Match : Pause);

    private static Entry Exchange(Guest? leaver, string trouble) => new(leaver is not null, leaver, trouble);

    /// <summary>Who makes room for a newcomer; null while he has to wait.</summary>
    private Guest? FindLeaver(Guest newcomer)
    {
        var (own, now) = (newcomer.Home, Now);
        if (newcomer.Network is null && _strangers.Count >= _most / 8 && _strangers.Min is { } first)
            return first.BusyUntil <= now ? first : null;

        var crowds = _crowds.Reverse().Select(static one => one.Guests.Min!);
        // The newcomer counts too.
        var areCrowdsTooMany = _inCrowds + (own.Guests.Count < Household ? 0 : 1) > _most / 2;
        var idlest = areCrowdsTooMany ? crowds.FirstOrDefault(one => one.BusyUntil <= now) : _guests.Min;
        // He may be the one who had to go from there just now.
        var handicap = own.IsNewAgainAt > now ? own.IsNewAgainAt - now : TimeSpan.Zero;
        if (idlest is null || idlest.BusyUntil > now)
        {
            if (handicap > TimeSpan.Zero || crowds.FirstOrDefault() is not { } one) return null;
            return one.Home.Guests.Count > own.Guests.Count + 1 ? one : null;
        }

        if (handicap >= Absence - FirstAttempt || idlest.BusyUntil > now - handicap) return null;
        idlest.Home.IsNewAgainAt = now + Absence;
        return idlest;
    }

    private void SignOut(Guest guest)
    {
        if (guest.PlayerId is { } id && _players.Of(id) is var player && player.Newest == guest) player.Newest = null;
    }

    private void KeepBusy(Guest guest, DateTime end)
    {
        if (end > guest.BusyUntil) Sort(guest, end);
    }

    /// <summary>Puts him where he belongs among the others.</summary>
    private void Sort(Guest guest, DateTime busyUntil)
    {
        if (!Remove(guest)) return;
        guest.BusyUntil = busyUntil;
        Add(guest);
    }

    private void Add(Guest guest)
    {
        _guests.Add(guest);
        if (guest.Network is null && !guest.HasSignedIn) _strangers.Add(guest);
        Resize(guest.Home, all => all.Add(guest));
    }

    private bool Remove(Guest guest)
    {
        if (!_guests.Remove(guest)) return false;
        _strangers.Remove(guest);
        Resize(guest.Home, all => all.Remove(guest));
        return true;
    }

    private void Resize(Network network, Action<SortedSet<Guest>> change)
    {
        if (_crowds.Remove(network)) _inCrowds -= network.Guests.Count;
        change(network.Guests);
        if (network.Guests.Count <= Household) return;
        _crowds.Add(network);
        _inCrowds += network.Guests.Count;
    }

    /// <param name="Leaver">Who has to make room.</param>
    public readonly record struct Entry(bool IsIn, Guest? Leaver, string? Trouble);

    /// <summary>All who come from one address.</summary>
    public sealed class Network(string name)
    {
        public string Name => name;

        public SortedSet<Guest> Guests { get; } = new(ByIdleness);

        /// <summary>Somebody who was idle had to go from there. Whoever comes before that time is taken for him.</summary>
        public DateTime IsNewAgainAt { get; set; }
    }

    private sealed class Player
    {
        /// <summary>Where he has signed in last, as long as that connection is there.</summary>
        public Guest? Newest { get; set; }

        public string? LastMatch { get; set; }

        public DateTime PlaysUntil { get; set; }
    }
}
