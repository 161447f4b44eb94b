using Client.Content;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Warns that the match is about to end, once for each reason.</summary>
public sealed class MatchEndMessageUpdater
{
    private readonly IMatchEndMessageWindow _window;
    private readonly List<MatchEndMessageType> _shownMessages = new(5);
    private Contest _contest;
    private int _remainScore;

    public MatchEndMessageUpdater(IMatchEndMessageWindow window, GameState state, uint clientId)
    {
        _window = window;
        Init(state, clientId);
    }

    public void Init(GameState state, uint clientId)
    {
        _contest = Contest.Of(state, clientId);
        _remainScore = (int)(UiSettingsWrapper.RemainScorePercent * _contest.MaxScore);
        _shownMessages.Clear();
    }

    public void Update(GameState state)
    {
        if (state.WorldState.Match[SingletonUtils.EntityId] is { StateId: MatchState.Combat } match)
        {
            // Whoever was dead meanwhile hears it later, with what the clock beside it says. In the last second nobody could read it.
            var seconds = TimeUtils.GetTimeInSeconds(match.StateTimeout, state.ServerTime);
            if (seconds >= 2 && seconds <= UiSettingsWrapper.RemainTime) TryShowMessage(MatchEndMessageType.RemainingTime, (int)seconds);
        }

        if (_contest.Mode == MatchMode.Conquest) CheckScore(state);
        else if (_contest.Mode != MatchMode.Elimination) Log.Error($"Unknown match mode: {_contest.Mode}!");
        else if (!HasShown(MatchEndMessageType.AllyLastPlayer) && !HasShown(MatchEndMessageType.EnemyLastPlayer)) CheckScore(state);
    }

    /// <summary>Call after every kill.</summary>
    public void UpdateKills(GameState state)
    {
        if (state.WorldState.TeamLives[_contest.AllyTeamId] is not { } allies
            || state.WorldState.TeamLives[_contest.EnemyTeamId] is not { } enemies)
        {
            return;
        }

        if (HasOneLeft(allies)) TryShowMessage(MatchEndMessageType.AllyLastPlayer);
        else if (HasOneLeft(enemies)) TryShowMessage(MatchEndMessageType.EnemyLastPlayer);
    }

    /// <summary>Whoever has been alone from the start is not the last of anybody.</summary>
    private static bool HasOneLeft(TeamLives team) =>
        team.EliminatedPlayerCount > 0 && team.ConnectedPlayerCount - team.EliminatedPlayerCount == 1;

    private bool HasShown(MatchEndMessageType type) => _shownMessages.Contains(type);

    private void CheckScore(GameState state)
    {
        var ally = _contest.MaxScore - (int)(state.WorldState.TeamScore[_contest.AllyTeamId]?.Score ?? 0);
        var enemy = _contest.MaxScore - (int)(state.WorldState.TeamScore[_contest.EnemyTeamId]?.Score ?? 0);
        if (_remainScore < ally && _remainScore < enemy) return;
        if (enemy < ally) TryShowMessage(MatchEndMessageType.EnemyRemainPoints, enemy);
        else TryShowMessage(MatchEndMessageType.AllyRemainPoints, ally);
    }

    private void TryShowMessage(MatchEndMessageType type, int number = 0)
    {
        if (HasShown(type)) return;
        _shownMessages.Add(type);
        _window.ShowMessage(type, number);
    }
}
