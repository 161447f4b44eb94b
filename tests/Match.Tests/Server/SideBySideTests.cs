/*
 * Plays the same nine debug matches twice, with one worker thread and with eight, and compares a
 * checksum per match of the state deltas written for its clients. Play builds the matches, then
 * moves one clock per round and lets the workers run Tick for each match, which has to be over
 * before the clock moves again. Each match writes only to its own packer and sum, while the
 * threads share the serializer and the clock.
 */
using Common.Packer;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Net;
using Tharn.Server;

namespace Match.Tests.Server;

/// <summary>A server's matches run on many threads at once and must not notice each other.</summary>
public sealed class SideBySideTests(ContentFixture content) : IClassFixture<ContentFixture>
{
    private const int Matches = 9;
    private const int Ticks = 1200;

    private static readonly string[] Maps = ["Basin", "Ravine", "Shallows"];

    [Fact]
    public async Task ManyMatchesOnManyThreadsTellTheirPlayersWhatTheyTellThemOnOne()
    {
        using var log = EngineLog.Record();
        // The two plays overlap in time as well, so neither runtime may disturb the other.
        var told = await Task.WhenAll(Task.Run(() => Play(threads: 1)), Task.Run(() => Play(threads: 8)));
        Assert.Equal(told[0], told[1]);
        Assert.Empty(log.Errors);
    }

    /// <summary>A checksum of all messages of each match.</summary>
    private ulong[] Play(int threads)
    {
        using var runtime = new Runtime();
        using var workers = new Workers(threads);
        var time = new SpeedUpTimeService();
        var factory = new DebugMatchFactory(content.Content, content.Templates, time);
        // Seed 4, for example, gives Maps[1] in Conquest; seeds 0 to 5 already cover all six pairs
        // of map and mode.
        var games = Enumerable.Range(0, Matches).Select(seed => factory.Create(
            new DebugMatch(Maps[seed % Maps.Length], seed % 2 == 0 ? MatchMode.Conquest : MatchMode.Elimination, seed) { Bots = 10 })
            .Complete()).ToArray();
        var serializer = new MessageSerializer();
        var packers = games.Select(_ => new BitPacker()).ToArray();
        var sums = new ulong[Matches];
        for (var tick = 0; tick < Ticks; tick++)
        {
            time.UpdateCurrentTime();
            workers.Run(Matches, Tick);
        }

        foreach (var game in games) game.Dispose();
        return sums;

        void Tick(int match)
        {
            var game = games[match];
            game.Tick();
            var gs = game.CurrentGameState;
            if (game.History.GetValidState(gs.Time - 2) is not { } known) return;
            var buffer = new byte[ConnectedClient.LargeMessageSize];
            foreach (var id in gs.WorldState.Client.Ids)
            {
                packers[match].Reset(buffer, 0, buffer.Length);
                serializer.WritePersonalGameStateDelta(known, gs, packers[match], id, 0);
                // The added 1 makes leading zero bytes count, as a sum of 0 would otherwise stay
                // 0.
                foreach (var value in buffer.AsSpan(0, packers[match].ByteCount)) sums[match] = (sums[match] * 1099511628211) + value + 1;
            }
        }
    }
}
