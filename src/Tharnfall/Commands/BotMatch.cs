using System.Diagnostics;
using Engine;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Sim;

namespace Tharnfall.Commands;

/// <summary>A whole match of bots alone, played without a window and as fast as the machine can.</summary>
public sealed record BotMatch(string Map, MatchMode Mode, int Seed)
{
    public int Players { get; init; } = 10;

    /// <summary>Which creatures may come; null for any.</summary>
    public Func<TharnBlueprint, bool>? Creatures { get; init; }

    /// <summary>Sees the match after every tick.</summary>
    public Action<GameState>? Watch { get; init; }

    /// <summary>Where to draw the ways that everybody took.</summary>
    public string? Trace { get; init; }

    public MatchOutcome Play(HostContent content, TextWriter log)
    {
        using var lines = EngineLog.Record();
        var time = new SpeedUpTimeService();
        var matches = new DebugMatchFactory(content.Game, content.Physics, time);
        using var game = matches.Create(new DebugMatch(Map, Mode, Seed) { Id = $"seed{Seed}", Creatures = Creatures }).Complete();
        for (var i = 0; i < Players; i++) game.ClientManager.ConnectBot($"bot:{i}", $"Bot {i + 1}");

        using var trace = Trace is null ? null : new MatchTrace(game, Trace);
        var clock = Stopwatch.StartNew();
        var longest = TimeSpan.Zero;
        while (game.MatchState < MatchState.PostCombat)
        {
            time.UpdateCurrentTime();
            var start = clock.Elapsed;
            game.Tick();
            var taken = clock.Elapsed - start;
            if (taken > longest) longest = taken;
            trace?.Sample();
            Watch?.Invoke(game.CurrentGameState);
        }

        var outcome = MatchOutcome.Read(game.CurrentGameState);
        foreach (var (level, text) in lines.Lines) log.WriteLine($"{level}: {text}");
        return outcome with
        {
            Seconds = clock.Elapsed.TotalSeconds,
            TickMeanMs = clock.Elapsed.TotalMilliseconds / outcome.Ticks,
            TickMaxMs = longest.TotalMilliseconds,
            Errors = lines.Errors.Count(),
        };
    }
}
