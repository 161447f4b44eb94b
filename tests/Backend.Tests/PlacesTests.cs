using System.Net;
using Backend.Clients;
using Nexarch.TestGame;

namespace Backend.Tests;

/// <summary>Who gives up his place in a full house, to clients as real ones are: they come back whenever they lose theirs.</summary>
public sealed class PlacesTests
{
    private const string Balancer = "10.0.0.5";

    /// <summary>What somebody does who has a place.</summary>
    public enum Doing
    {
        Nothing = 0,

        /// <summary>He asks for something twice a minute.</summary>
        Reads = 1,

        /// <summary>He looks for a match, or only looks busy.</summary>
        Asks = 2,
        Plays = 3,
    }

    /// <summary>Everybody else is alone at his address, and plays.</summary>
    /// <param name="who">Address, what he does there, and how many do.</param>
    /// <param name="leaver">The address and what he did; null where the newcomer has to wait.</param>
    [Theory]
    [InlineData("192.0.2.1 Nothing 1, 192.0.2.2 Reads 9, 192.0.2.3 Asks 12", "192.0.2.9", "192.0.2.1 Nothing")]
    [InlineData("192.0.2.1 Plays 9, 192.0.2.2 Asks 8", "192.0.2.9", "192.0.2.1 Plays")]
    [InlineData("192.0.2.1 Plays 10, 192.0.2.1 Asks 1, 192.0.2.2 Asks 10", "192.0.2.9", "192.0.2.1 Asks")]
    [InlineData("192.0.2.1 Plays 8, 192.0.2.2 Asks 8", "192.0.2.9", null)]
    [InlineData("2001:db8:7:1::1 Plays 5, 2001:db8:7:2::1 Plays 5", "192.0.2.9", "2001:db8:7:1::1 Plays")]
    [InlineData("192.0.2.1 Plays 9, 192.0.2.2 Asks 10", "192.0.2.1", null)]
    // One more of a school gets the place of somebody who is alone, until crowds have half of the house.
    [InlineData("192.0.2.1 Plays 14, 192.0.2.2 Plays 15, 192.0.2.3 Nothing 1", "192.0.2.1", "192.0.2.3 Nothing")]
    [InlineData("192.0.2.1 Plays 10, 192.0.2.2 Plays 10, 192.0.2.4 Plays 10, 192.0.2.3 Nothing 1", "192.0.2.1", null)]
    [InlineData("192.0.2.1 Plays 15, 192.0.2.2 Asks 14, 192.0.2.4 Plays 9, 192.0.2.3 Nothing 1", "192.0.2.9", "192.0.2.1 Plays")]
    [InlineData("192.0.2.1 Plays 15, 192.0.2.2 Nothing 14, 192.0.2.4 Plays 9, 192.0.2.3 Nothing 1", "192.0.2.9", "192.0.2.2 Nothing")]
    // Behind a balancer may be anybody.
    [InlineData(Balancer + " Nothing 20, 192.0.2.1 Plays 8", "192.0.2.9", null)]
    [InlineData("192.0.2.1 Nothing 1", Balancer, "192.0.2.1 Nothing")]
    public void OneMakesRoom(string who, string newcomer, string? leaver)
    {
        var house = new House(60);
        List<Client> all = [];
        foreach (var group in who.Split(", "))
        {
            var (address, doing, count) = group.Split(' ') is [var first, var second, var third]
                ? (first, Enum.Parse<Doing>(second), int.Parse(third)) : throw new ArgumentException(group);
            all.AddRange(house.Bring(count, _ => address, doing));
        }

        all.AddRange(house.Bring(60 - all.Count, number => $"198.51.100.{number}", Doing.Plays));
        house.Pass(60);
        Assert.All(all, one => Assert.True(one.IsIn));
        var late = house.Bring(1, _ => newcomer, Doing.Asks)[0];
        house.Pass(0.1);
        Assert.Equal(leaver is not null, late.IsIn);
        Assert.Equal(leaver, all.Find(one => !one.IsIn)?.ToString());
    }

    /// <param name="within">So many seconds the newcomers come.</param>
    /// <param name="idleAddresses">Whoever is idle may be one of many there.</param>
    [Theory]
    [InlineData(20, Doing.Reads, 30)]
    [InlineData(200, Doing.Reads, 30)]
    [InlineData(200, Doing.Nothing, 1)]
    [InlineData(200, Doing.Nothing, 30, 4)]
    public void WhoeverPlaysKeepsHisPlaceWhileAnybodyIsIdle(int newcomers, Doing doing, double within, int idleAddresses = 200)
    {
        var house = new House(500);
        var school = house.Bring(110, _ => "192.0.2.1", Doing.Plays);
        var others = house.Bring(5, _ => "192.0.2.2", Doing.Plays);
        others.AddRange(house.Bring(10, number => $"192.0.3.{number}", Doing.Asks));
        var idle = house.Bring(175, number => $"198.51.100.{number % idleAddresses}", Doing.Nothing);
        idle.AddRange(house.Bring(200, number => $"198.51.101.{number % idleAddresses}", doing));
        house.Pass(120);
        var late = house.Bring(newcomers, number => $"203.0.113.{number}", doing, within);
        for (var minute = 0; minute < 10; minute++)
        {
            house.Pass(60);
            // A line breaks.
            school[minute].Lose();
        }

        house.Pass(60);
        Assert.All([.. school, .. others], one => Assert.Equal((true, 0), (one.IsIn, one.TimesSentAway)));
        Assert.All(late, one => Assert.InRange(one.FirstWait, 0, 1));
        // Whoever is alone takes turns. Where one of twenty is too many nobody notices: his client says nothing for five seconds.
        if (idleAddresses == 200) Assert.InRange(idle.Max(one => one.LongestAbsence), 3, newcomers == 20 ? 5 : 20);
    }

    [Theory]
    [InlineData(4, Doing.Asks, true)]
    [InlineData(10, Doing.Plays, true)]
    [InlineData(4, Doing.Nothing, false)]
    [InlineData(4, Doing.Asks, false)]
    [InlineData(10, Doing.Plays, false)]
    public void AFewAddressesKeepNobodyOut(int addresses, Doing doing, bool haveOneAccount)
    {
        var house = new House(500);
        house.Bring(500, number => $"192.0.2.{number % addresses}", doing, haveOneAccount: haveOneAccount, retry: 0.02);
        house.Pass(60);
        var eight = house.Bring(8, number => $"198.51.100.{number}", Doing.Nothing);
        var friends = house.Bring(5, _ => "198.51.101.1", Doing.Plays);
        house.Pass(300);
        Assert.All([.. eight, .. friends], one => Assert.Equal((true, 0), (one.IsIn, one.TimesSentAway)));

        var late = house.Bring(200, number => $"203.0.113.{number}", Doing.Reads, within: 30);
        house.Pass(300);
        Assert.All(late, one => Assert.InRange(one.FirstWait, 0, 1));
        Assert.All([.. eight, .. friends, .. late], one => Assert.Equal((true, 0), (one.IsIn, one.TimesSentAway)));
    }

    /// <summary>Whoever has lost his line in a match is back in it, and nobody holds two places by playing once.</summary>
    [Fact]
    public void AnAccountIsBusyOnItsNewestConnectionAlone()
    {
        var clock = new TurnedClock();
        var shares = new Shares(new(IPAddress.Loopback, 0, null!) { MaxConnections = 4 }, clock);
        var gone = new List<int>();
        var lost = Enter(1, "Ann")!;
        lost.NoteMatch("match");
        Enter(2, "Ann");
        Enter(3, "Bob")!.NoteMatch("match");
        var changing = Enter(4, "Eve")!;
        changing.NoteMatch("match");
        clock.Turn(60);
        _ = lost.Ask("Ann", 1);

        Enter(5, "Joe")!.NoteMatch("match");
        Assert.Equal([1], gone);
        clock.Turn(60);
        Assert.Null(Enter(6, "Kim"));

        changing.NoteSignIn("Zoe");
        clock.Turn(60);
        Assert.NotNull(Enter(6, "Kim"));
        Assert.Equal([1, 4], gone);

        Guest? Enter(byte number, string account)
        {
            var guest = shares.TryEnter(new([192, 0, 2, number]), () => gone.Add(number), default);
            guest?.NoteSignIn(account);
            return guest;
        }
    }

    /// <param name="signIn">Seconds that it takes each of the newcomers.</param>
    /// <param name="flood">So many come again and again, and never sign in.</param>
    /// <param name="within">So many seconds a newcomer waits at most.</param>
    [Theory]
    [InlineData(1, 20, 0)]
    [InlineData(5, 20, 0)]
    [InlineData(1, 100, 120)]
    public void ThroughABalancerCanComeWhoeverNeedsTimeToSignIn(double signIn, int flood, double within)
    {
        var house = new House(500);
        var idle = house.Bring(500, number => $"198.51.{number / 250}.{number % 250}", Doing.Nothing);
        house.Pass(20);
        house.Bring(flood, _ => Balancer, Doing.Nothing, within: 3, signIn: double.PositiveInfinity);
        house.Pass(60);
        // It pushes out one of eight at most.
        Assert.InRange(idle.Count(one => one.IsIn), 500 - (500 / 8), 500);

        var late = house.Bring(100, _ => Balancer, Doing.Nothing, within: 30, signIn: signIn);
        house.Pass(30 + signIn + within);
        Assert.All(late, one => Assert.InRange(one.FirstWait, signIn - 0.1, signIn + 0.2 + within));
        Assert.All(late, one => Assert.Equal(0, one.TimesSentAway));
    }

    /// <summary>As after a restart: if they pushed each other out, none would ever have the time to sign in.</summary>
    [Fact]
    public void WhenMoreComeThroughABalancerThanHaveRoomTheHouseIsFullAtOnce()
    {
        var house = new House(500);
        var all = house.Bring(1000, _ => Balancer, Doing.Nothing, signIn: 5);
        house.Pass(6);
        Assert.Equal(500, all.Count(one => one.FirstWait < 6));
        Assert.All(all, one => Assert.Equal(0, one.TimesSentAway));
    }

    /// <summary>A flood through it must not push out all who rest behind it, nor they keep others out while they sleep.</summary>
    [Fact]
    public void BehindABalancerWhoeverHasSignedInStaysForTwentyMinutes()
    {
        var (clock, balancer) = (new TurnedClock(), IPAddress.Parse(Balancer));
        var balancers = new HashSet<IPAddress> { balancer };
        var shares = new Shares(new(IPAddress.Loopback, 0, null!) { MaxConnections = 1, Balancers = balancers }, clock);
        var stranger = shares.TryEnter(balancer, () => { }, default)!;
        clock.Turn(5);
        _ = stranger.Ask(null, 1);
        clock.Turn(5);
        // He has had time to sign in, whatever he did with it.
        shares.TryEnter(balancer, () => { }, default)!.NoteSignIn("Ann");
        clock.Turn(19 * 60);
        Assert.Null(shares.TryEnter(balancer, () => { }, default));
        clock.Turn(2 * 60);
        Assert.NotNull(shares.TryEnter(balancer, () => { }, default));
    }

    private sealed class House(int places)
    {
        private const double Step = 0.1;

        private readonly TurnedClock _clock = new();
        private readonly Random _random = new(1);
        private readonly List<Client> _clients = [];
        private Shares? _shares;

        public double Now { get; private set; }

        /// <param name="within">So many seconds.</param>
        /// <param name="haveOneAccount">At each address.</param>
        /// <param name="retry">Seconds from one attempt to the next.</param>
        /// <param name="signIn">Seconds that it takes.</param>
        public List<Client> Bring(
            int count, Func<int, string> address, Doing doing, double within = 0, bool haveOneAccount = false, double retry = 3,
            double signIn = 0)
        {
            List<Client> all = [.. Enumerable.Range(0, count).Select(number => new Client(
                this, address(number), haveOneAccount ? address(number) : $"{address(number)} {doing} {number}", doing, retry,
                signIn, Now + (within * number / count)))];
            _clients.AddRange(all);
            return all;
        }

        public void Pass(double seconds)
        {
            var balancers = new HashSet<IPAddress> { IPAddress.Parse(Balancer) };
            _shares ??= new(new(IPAddress.Loopback, 0, null!) { MaxConnections = places, Balancers = balancers }, _clock);
            for (var end = Now + seconds; Now < end; Now += Step, _clock.Turn(Step))
                _clients.ForEach(client => client.Live(_shares, _random));
        }
    }

    private sealed class Client(
        House house, string address, string account, Doing doing, double retry, double signIn, double comesAt)
    {
        private readonly IPAddress _address = IPAddress.Parse(address);
        private Guest? _guest;
        private bool _hasBeenIn;
        private double _outSince = comesAt, _nextTry = comesAt, _nextRequest;

        public bool IsIn => _guest is not null;

        public int TimesSentAway { get; private set; }

        public double FirstWait { get; private set; } = double.PositiveInfinity;

        public double LongestAbsence { get; private set; }

        public override string ToString() => $"{address} {doing}";

        public void Live(Shares shares, Random random)
        {
            if (house.Now < (_guest is null ? _nextTry : _nextRequest)) return;
            if (_guest is null && !TryEnter(shares, random)) return;
            if (house.Now < _nextRequest) return;
            if (_guest!.HasSignedIn) _ = _guest.Ask(account, 1);
            else SignIn(_guest);
            _nextRequest = house.Now + doing switch
            {
                Doing.Asks => 5,
                Doing.Reads => -30 * Math.Log(1 - random.NextDouble()),
                _ => double.PositiveInfinity,
            };
        }

        /// <summary>He tries again at once.</summary>
        public void Lose()
        {
            _guest!.Dispose();
            (_guest, _outSince, _nextTry) = (null, house.Now, house.Now + Math.Min(retry, 0.2));
        }

        private bool TryEnter(Shares shares, Random random)
        {
            // Nobody is as even as a clock: others would be too late each time.
            _nextTry = house.Now + (retry * (1 + (random.NextDouble() / 10)));
            _guest = shares.TryEnter(_address, SendAway, default);
            _nextRequest = house.Now + signIn;
            return _guest is not null;
        }

        private void SignIn(Guest guest)
        {
            guest.NoteSignIn(account);
            if (doing == Doing.Plays) guest.NoteMatch("match");
            if (_hasBeenIn) LongestAbsence = Math.Max(LongestAbsence, house.Now - _outSince);
            else FirstWait = house.Now - _outSince;
            _hasBeenIn = true;
        }

        private void SendAway()
        {
            Lose();
            TimesSentAway++;
        }
    }
}
