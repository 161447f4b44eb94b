using System.Numerics;
using Common;
using Common.Packer;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Net;
using Tharn.Sim;
using RuleBook = Tharn.Common.RuleBook;

namespace Match.Tests.Net;

public sealed class MessageTests
{
    private static readonly string Longest = new string('é', 127) + 'x';

    private readonly byte[] _buffer = new byte[65536];
    private readonly BitPacker _packer = new();
    private readonly BitUnpacker _unpacker = new();

    [Fact]
    public void SmallMessagesSurviveTheWay()
    {
        Check(new AuthRequest("game", "player", "", "device"), AuthRequest.Read, size: 21);
        Check(new AuthRequest(Longest, Longest, Longest, Longest), AuthRequest.Read, size: AuthRequest.MaxSize);
        Check(new AuthResponse(true, Longest), AuthResponse.Read, size: AuthResponse.MaxSize);
        Check(new PingRequest(1.5f), PingRequest.Read, size: 5);
        Check(new PingResponse(1.5f, 300.25f, true), PingResponse.Read, size: 10);
        Check(new SpawnRequest(7, uint.MaxValue), SpawnRequest.Read, size: 9);
        Check(new RulebookAckRequest(255), RulebookAckRequest.Read, size: 2);
        Check(default(InitialStateRequest), _ => default, size: 1);

        // The creature travels first.
        _packer.Reset(_buffer, 0, _buffer.Length);
        _packer.PackMessage(new SpawnRequest(TharnItemId: 1, SpawnPointId: 2));
        Assert.Equal([4, 0, 0, 0, 1, 0, 0, 0, 2], _buffer[..9]);
    }

    [Theory]
    [InlineData(0, 6)]
    [InlineData(3, 80)]
    public void InputSurvivesTheWay(int count, int size)
    {
        var samples = Enumerable.Range(0, count).Select(i => new Sample
        {
            PredictedTick = 65535 - i,
            VerifiedTick = i,
            LookPoint = new Vector3(i, -2.5f, 3e10f),
            MoveDirection = new Vector2(-1, i),
            FireButtonPressed = i == 1,
            AbilityButtonPressedMask = new BitMask { Mask = (uint)i + 4 },
        }).ToList();
        var read = new List<Sample>();

        Assert.Equal(size, Send(new InputRequest(samples, -1)));
        Assert.Equal(-1, InputRequest.Read(_unpacker, read));
        Assert.Equal(samples, read);
    }

    [Fact]
    public void NegativeTicksAreSentAsZeroWithAWarning()
    {
        using var log = EngineLog.Record();
        var read = new List<Sample>();
        Send(new InputRequest([new Sample { PredictedTick = -3, VerifiedTick = -4 }], 1));
        InputRequest.Read(_unpacker, read);

        Assert.Equal((0, 0), (read[0].PredictedTick, read[0].VerifiedTick));
        Assert.Equal(
            ["Predicted tick is negative (-3). Sending zero instead...", "Verified tick is negative (-4). Sending zero instead..."],
            log.Lines.Select(line => line.Text));
    }

    [Fact]
    public void TheGameListNamesAsManyMatchesAsItHolds()
    {
        var games = Enumerable.Range(0, 100).Select(i => (Id: $"{i}-{new string('x', 33)}", PlayerCount: i)).ToList();
        Assert.InRange(Send(new GameListResponse(games)), GameListResponse.MaxSize - 40, GameListResponse.MaxSize);
        var read = GameListResponse.Read(_unpacker).Games;
        Assert.Equal(games[..read.Count], read);
    }

    [Fact]
    public void TheCheckValueOfARuleBookDependsOnItsEntities()
    {
        var book = new RuleBook.TableSet(new RuleBook.TableSet.Pools());
        Assert.Equal(0u, RuleBookHashCalculator.Calculate(book));
        book.CreateEntity(2).AddMap();
        Assert.Equal(7118u, RuleBookHashCalculator.GetTableHash(book.Map));
        Assert.Equal(7118u ^ 1, RuleBookHashCalculator.Calculate(book));
    }

    [Theory]
    [InlineData(false, "Rulebook hash mismatch, check client and server versions are the same")]
    [InlineData(true, "Rulebook hash missmatch, check client and server versions are the same")]
    public void OnlyADevelopmentBuildRefusesARuleBookOfAnotherVersion(bool asDelta, string complaint)
    {
        using var runtime = new Runtime();
        using var game = ArenaGame.Create(MatchMode.Conquest, seed: 1, players: 0);
        var book = game.CurrentGameState.RuleBook;
        foreach (var checks in (bool[])[true, false])
        {
            using var log = EngineLog.Record();
            var serializer = new MessageSerializer(checks);
            var history = new ClientRuleBookHistory();
            var pools = new RuleBook.TableSet.Pools();
            if (asDelta)
            {
                Receive(() => serializer.WritePersonalRuleBook(book, _packer, 5));
                Assert.True(serializer.TryReadRuleBook(history, pools, out _, _unpacker));
            }

            Receive(() =>
            {
                if (asDelta) serializer.WritePersonalRuleBookDelta(book, book, _packer, 5);
                else serializer.WritePersonalRuleBook(book, _packer, 5);
                _buffer[1] ^= 1;
            });
            var accepted = asDelta
                ? serializer.TryReadRuleBookDelta(history, pools, out var read, _unpacker)
                : serializer.TryReadRuleBook(history, pools, out read, _unpacker);
            Assert.Equal(!checks, accepted);
            Assert.Equal(accepted, read is not null);
            Assert.Equal(checks ? [complaint] : [], log.Errors);
        }
    }

    [Fact]
    public void ARuleBookThatBuildsOnAnUnknownOneIsDamaged()
    {
        var book = new RuleBook.TableSet(new RuleBook.TableSet.Pools());
        book.CreateEntity(1).AddVersion().Version = 3;
        var serializer = new MessageSerializer(false);
        Receive(() => serializer.WritePersonalRuleBookDelta(book, book, _packer, 5));
        Assert.Throws<DamagedMessageException>(
            () => serializer.TryReadRuleBookDelta(new ClientRuleBookHistory(), new RuleBook.TableSet.Pools(), out _, _unpacker));
    }

    private void Check<T>(T message, Func<BitUnpacker, T> read, int size)
        where T : struct, IMessage
    {
        Assert.Equal(size, Send(message));
        Assert.Equal(message, read(_unpacker));
    }

    private int Send<T>(T message)
        where T : struct, IMessage
    {
        Assert.Equal(T.Kind, Receive(() => _packer.PackMessage(message)));
        return _packer.ByteCount;
    }

    private byte Receive(Action write)
    {
        _packer.Reset(_buffer, 0, _buffer.Length);
        write();
        return _unpacker.RevealType(new PeerMessage(_buffer, 0, _packer.ByteCount));
    }
}
