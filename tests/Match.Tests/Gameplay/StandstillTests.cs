using Match.Tests.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Velockets.Testing;

namespace Match.Tests.Gameplay;

/// <summary>Line or server stand still or get worse. How long does the creature then go on alone, without its player?</summary>
public sealed class StandstillTests : IDisposable
{
    private const int HalfASecond = GameState.Hz / 2;

    private static readonly LineConditions GoodLine = new() { Delay = 30, Jitter = 10 };

    private readonly OnlineMatch _match = new(GoodLine);
    private readonly OnlinePlayer _player;

    public StandstillTests()
    {
        _player = new OnlinePlayer(_match);
        _player.ConnectAndWait();
        _match.RunSeconds(15);
    }

    public void Dispose()
    {
        _player.Dispose();
        _match.Dispose();
    }

    /// <param name="seconds">So long nothing arrives.</param>
    /// <param name="isLost">Otherwise all of it comes in afterwards.</param>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(3, false)]
    [InlineData(2, true)]
    public void ControlIsBackWithTheLine(int seconds, bool isLost)
    {
        var end = _match.Network.Now + (seconds * 1000);
        while (_match.Network.Now < end)
        {
            _match.Network.Line = new LineConditions { Delay = end - _match.Network.Now + GoodLine.Delay, Loss = isLost ? 1 : 0 };
            _match.RunFrame();
        }

        _match.Network.Line = GoodLine;
        Assert.InRange(CountTicksWithoutControl(), 0, HalfASecond);
    }

    /// <summary>A server leaves out what it is behind by when that is over a second.</summary>
    [Theory]
    [InlineData(0.5)]
    [InlineData(1.5)]
    [InlineData(3)]
    public void ControlIsBackWithTheServer(double seconds)
    {
        _match.IsServerFrozen = true;
        _match.RunSeconds(seconds);
        _match.IsServerFrozen = false;
        Assert.InRange(CountTicksWithoutControl(), 0, HalfASecond);
    }

    /// <summary>The client went on meanwhile and goes back with the server, which leaves that time out. Nothing is seen twice.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 0.1)]
    [InlineData(3, 0)]
    [InlineData(9, 0)]
    public void HitsAreSeenOnceTheServerGoesOn(int seconds, double loss)
    {
        _match.IsServerFrozen = true;
        _match.RunSeconds(seconds);
        _match.IsServerFrozen = false;
        var (id, server) = (_player.Model.ClientEntityId, _match.Game.CurrentGameState);
        var (dealt, seen) = (new List<int>(), new List<int>());
        _player.Shown += () => seen.AddRange(_player.Model.GameStateModel!.NewOutgoingDamage.Select(damage => damage.Tick));
        for (var hit = 0; hit < 20; hit++)
        {
            dealt.Add(server.Time + 1);
            server.WorldState.OutgoingDamageHistory[id]!.Add().Tick = server.Time + 1;
            _match.Network.Line = GoodLine with { Delay = GoodLine.Delay + (hit * 5), Loss = loss };
            _match.RunSeconds(0.2);
        }

        _match.RunSeconds(1);
        Assert.Equal(dealt, seen);
        Assert.DoesNotContain(_match.Log, line => line.Text.Contains("WrongInput"));
    }

    /// <summary>The line was given up just before. What the client thought the time was then no longer holds.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void WhoComesBackAfterAStopKnowsTheTimeAtOnce(int delay)
    {
        _match.Network.Line = new LineConditions { Delay = delay };
        _match.IsServerFrozen = true;
        _match.Run(() => _player.Model.State == GameplayModelState.Disconnected);
        _match.IsServerFrozen = false;
        _player.Model.Reconnect();
        _match.Run(() => _player.Model.State == GameplayModelState.Game);
        for (var frame = 0; frame < GameState.Hz; frame++)
        {
            Assert.InRange(_player.Model.CurrentState.Time - _match.Game.CurrentGameState.Time, 0, 5);
            _match.RunFrame();
        }
    }

    [Fact]
    public void ALineThatStaysWorseIsFollowed()
    {
        _match.Network.Line = GoodLine with { Delay = 400 };
        Assert.InRange(CountTicksWithoutControl(), 1, 4 * HalfASecond);
    }

    /// <summary>Until the last tick in which the server had to guess.</summary>
    private int CountTicksWithoutControl()
    {
        var last = 0;
        for (var tick = 1; tick <= 10 * GameState.Hz; tick++)
        {
            _match.RunFrame();
            if (_match.Game.CurrentGameState.WorldState.AvatarVolatile[_player.Model.ClientEntityId]!.ExtrapolatedInput) last = tick;
        }

        return last;
    }
}
