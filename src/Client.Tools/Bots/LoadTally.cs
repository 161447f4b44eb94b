using Engine;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Tools;

/// <summary>How often something was done, and how long it took. It stays the same size however much is counted.</summary>
public sealed class ActionFigures
{
    /// <summary>Each class ends a fifth above the one before, so a percentile is that exact.</summary>
    private const double ClassWidth = 1.2;
    private const int Classes = 100;

    private readonly int[] _counts = new int[Classes];

    public int Count { get; private set; }

    public int Commands { get; private set; }

    public int Refusals { get; private set; }

    public int Longest { get; private set; }

    public void Add(double milliseconds, int commands = 0, int refusals = 0)
    {
        _counts[Math.Clamp((int)Math.Ceiling(Math.Log(Math.Max(milliseconds, 1), ClassWidth)), 0, Classes - 1)]++;
        Longest = Math.Max(Longest, (int)Math.Round(milliseconds));
        (Count, Commands, Refusals) = (Count + 1, Commands + commands, Refusals + refusals);
    }

    /// <summary>Milliseconds that this share of all, from 0 to 1, did not exceed.</summary>
    public int GetPercentile(double share)
    {
        var (wanted, seen) = (share * Count, 0);
        for (var number = 0; number < Classes; number++)
        {
            seen += _counts[number];
            if (seen >= wanted) return Math.Min(Longest, (int)Math.Round(Math.Pow(ClassWidth, number)));
        }

        return Longest;
    }
}

/// <summary>What all load-test bots of a process have seen of the service together.</summary>
public sealed class LoadTally(ITime time)
{
    private const int AnswerPatience = 90;
    private static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(2);

    private readonly Dictionary<string, ActionFigures> _actions = [];
    private bool _isClosed;

    /// <summary>Signed in, with a name that the backend has taken.</summary>
    public int Players { get; private set; }

    /// <summary>Each player counts the matches that he has seen the end of.</summary>
    public int Matches { get; private set; }

    /// <summary>Results of those matches that have reached the players' accounts.</summary>
    public int Rewards { get; private set; }

    /// <summary>Matches whose result is still on its way.</summary>
    public int AwaitedRewards { get; private set; }

    /// <summary>By name, in the order in which they were first done.</summary>
    public IReadOnlyDictionary<string, ActionFigures> Actions => _actions;

    /// <summary>Seconds.</summary>
    public double Now => time.UnscaledTime;

    public void AddPlayer(double since)
    {
        Players++;
        Add("SignIn", since);
    }

    public void Add(string action, double since, int commands = 0, int refusals = 0)
    {
        if (!_actions.TryGetValue(action, out var figures)) _actions.Add(action, figures = new ActionFigures());
        figures.Add((Now - since) * 1000, commands, refusals);
    }

    /// <summary>Asks for the result, as a player's client does on its last screen, until the account has it.</summary>
    /// <param name="gamesBefore">Matches that the account had behind it when this one began.</param>
    public async void MatchEnded(IMetaData metaData, string gameId, int gamesBefore)
    {
        if (_isClosed) return;
        Matches++;
        AwaitedRewards++;
        var since = Now;
        try
        {
            while (!await HasReward(metaData, gameId, gamesBefore))
            {
                if (Now - since > AnswerPatience)
                {
                    Log.Error($"Nobody has rewarded {metaData.PlayerId} for {gameId}.");
                    return;
                }

                await Task.Delay(RetryDelay);
            }

            Rewards++;
            Add("Reward", since);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
        finally
        {
            AwaitedRewards--;
        }
    }

    /// <summary>Matches that end from now on don't count; of those before, the rewards still do.</summary>
    public void Close() => _isClosed = true;

    private static async Task<bool> HasReward(IMetaData metaData, string gameId, int gamesBefore)
    {
        if (await metaData.GetMatchResultAsync(gameId) is not { } result) return false;
        var own = result.Participants.FirstOrDefault(participant => participant.Id.Value == metaData.PlayerId);
        if (own is not { Scoreline.Data.IsEmpty: false }) return false;
        return (await metaData.GetPlayerSnapshot(reloadFromServer: false)).IsSuccess && metaData.GamesCount > gamesBefore;
    }
}
