using Engine;
using Tharn.Common.Logger;
using Tharn.Net;
using Tharn.Server;
using Tharn.Sim;

namespace Tharnfall;

/// <summary>Writes down how a match went, as this process saw it, and then ends the process.</summary>
public sealed class MatchReport(string path)
{
    private readonly FrameClock _clock = Runtime.Current.Clock;
    private MatchOutcome? _outcome;

    /// <summary>Several who were in the match may tell of it, and have to agree.</summary>
    public void Write(GameState lastState, int errors)
    {
        var outcome = MatchOutcome.Read(lastState);
        if (_outcome is not null && !IsSame(_outcome, outcome)) Log.Error($"Not all saw the same match: {_outcome} and {outcome}");
        _outcome = outcome;
        (outcome with { Seconds = _clock.RealTime, Errors = errors }).Write(path);
    }

    public static void End() => Runtime.Current.MainThread.Post(Runtime.Current.Quit);

    private static bool IsSame(MatchOutcome one, MatchOutcome other) =>
        one with { Score = [] } == other with { Score = [] } && one.Score.SequenceEqual(other.Score);
}

/// <summary>Reports the first match of a server that comes to its end.</summary>
public sealed class ServerMatchReport(ServerEngineRunner server, string path) : GameManagement.IService
{
    private readonly MatchReport _report = new(path);
    private IGameInstance? _ended;

    public void Start()
    {
    }

    public void Update()
    {
        if (_ended is null)
        {
            _ended = server.Instances.FirstOrDefault(game => game.MatchState >= Tharn.Common.MatchState.PostCombat);
            if (_ended is not null) _report.Write(_ended.CurrentGameState, server.ErrorCount);
        }
        else if (!server.Instances.Contains(_ended))
        {
            // Until now its players could still see the result.
            MatchReport.End();
        }
    }

    public void Stop()
    {
    }
}
