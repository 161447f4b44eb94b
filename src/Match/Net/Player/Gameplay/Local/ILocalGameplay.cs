using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;
using Tharn.Common.Logger;

namespace Tharn.Net.Gameplay;

/// <summary>Whether the match runs in this process, and what that gives.</summary>
public interface ILocalGameplay
{
    bool IsLocalGame { get; }

    /// <summary>The client starts anew after the match.</summary>
    bool RestartClientOnFinish { get; }

    /// <summary>Null when the match is not local.</summary>
    LocalGameplayStatistic? LocalGameplayStatistic { get; }

    /// <summary>Null when the match is not local.</summary>
    IGameServerRequestModel? LocalGameRequestModel { get; }
}

/// <summary>The result of a local match, which the client reports to the backend.</summary>
/// <param name="Statistics">Null where the match counted nothing.</param>
public sealed record LocalGameplayStatistic(
    string GameId, IReadOnlyDictionary<PlayerId, PlayerSnapshot> Participants, IGameStatistics? Statistics);

public sealed class LocalGameplay : ILocalGameplay
{
    public LocalGameplay(
        string gameId, IEnumerable<Team> teams, IGameStatistics? gameStatistics, IGameServerRequestModel localGameRequestModel,
        bool restartOnFinish)
    {
        var participants = new Dictionary<PlayerId, PlayerSnapshot>();
        foreach (var team in teams)
        {
            foreach (var member in team.Members) participants[member.Id] = member.Snapshot;
        }

        LocalGameplayStatistic = new LocalGameplayStatistic(gameId, participants, gameStatistics);
        LocalGameRequestModel = localGameRequestModel;
        RestartClientOnFinish = restartOnFinish;
    }

    public bool IsLocalGame => true;

    public bool RestartClientOnFinish { get; }

    public LocalGameplayStatistic LocalGameplayStatistic { get; }

    public IGameServerRequestModel LocalGameRequestModel { get; }
}

public sealed class NotLocalGameplay : ILocalGameplay
{
    public bool IsLocalGame => false;

    public bool RestartClientOnFinish => false;

    public LocalGameplayStatistic? LocalGameplayStatistic => Refuse<LocalGameplayStatistic>();

    public IGameServerRequestModel? LocalGameRequestModel => Refuse<IGameServerRequestModel>();

    private static T? Refuse<T>()
        where T : class
    {
        Log.Error("It's not a local game.");
        return null;
    }
}
