using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Fills the bar along the top: scores, time, and tokens or lives. Every screen with such a bar has one.</summary>
public sealed class BattleInfoBarUpdater
{
    private readonly IBattleInfoBarWindow _window;
    private Contest _contest;

    public BattleInfoBarUpdater(IBattleInfoBarWindow window, GameState state, uint clientId)
    {
        _window = window;
        Init(state, clientId);
    }

    public void Init(GameState state, uint clientId)
    {
        _contest = Contest.Of(state, clientId);
        if (_contest.Mode == MatchMode.Elimination) _window.InitLives();
        else if (_contest.Mode == MatchMode.Conquest) _window.InitTokens();
        else LogUnknownMode();
        _window.Init(_contest.Mode, _contest.MaxScore);
        if (state.WorldState.Client[clientId] is not { } client) return;
        var isMaxLevel = client.AccountLevel > 0 && client.AccountLevel == client.AccountMaxLevel;
        _window.SetPlayerInfo(client.Name ?? "", client.AccountLevel, isMaxLevel, client.LeagueGroupId ?? "");
    }

    public void Update(GameState state, uint clientId, bool showTips)
    {
        var world = state.WorldState;
        _window.UpdateScore(ScoreOf(_contest.AllyTeamId), ScoreOf(_contest.EnemyTeamId), _contest.MaxScore);
        if (world.Match[SingletonUtils.EntityId] is { } match)
        {
            var seconds = Math.Max(TimeUtils.GetTimeInSeconds(match.StateTimeout, state.ServerTime), 0);
            var isPreparation = match.StateId == MatchState.CombatPreparation;
            _window.UpdateTimer(seconds, isPreparation, showTips && isPreparation);
        }

        if (_contest.Mode == MatchMode.Elimination)
        {
            var (allies, enemies) = (world.TeamLives[_contest.AllyTeamId], world.TeamLives[_contest.EnemyTeamId]);
            _window.UpdateLives(
                allies?.EliminatedPlayerCount ?? 0, allies?.ConnectedPlayerCount ?? 0, enemies?.EliminatedPlayerCount ?? 0,
                enemies?.ConnectedPlayerCount ?? 0);
        }
        else if (_contest.Mode == MatchMode.Conquest)
        {
            _window.UpdateTokens((int)(world.AvatarTokens[clientId]?.TokenCount ?? 0));
        }
        else
        {
            LogUnknownMode();
        }

        int ScoreOf(uint team) => (int)(world.TeamScore[team]?.Score ?? 0);
    }

    private void LogUnknownMode() => Log.Error($"Unknown match mode: {_contest.Mode}!");
}
