using Client.Screens;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Fills the bar along the top: scores, time, and tokens or lives. Every screen with such a bar has one.</summary>
public sealed class BattleInfoBarUpdater
{
    private readonly IBattleInfoBarWindow _window;
    private uint _allyTeamId;
    private uint _enemyTeamId;
    private int _maxScore;
    private MatchMode _mode;

    public BattleInfoBarUpdater(IBattleInfoBarWindow window, GameState state, uint clientId)
    {
        _window = window;
        Init(state, clientId);
    }

    public void Init(GameState state, uint clientId)
    {
        _allyTeamId = state.WorldState.TeamRef[clientId]?.TeamId ?? 0;
        _enemyTeamId = state.GetEnemyTeamId(_allyTeamId);
        _maxScore = (int)state.RuleBook.Match[SingletonUtils.EntityId]!.MaxScore;
        _mode = SingletonUtils.GetMatchMode(state);
        if (_mode == MatchMode.Elimination) _window.InitLives();
        else if (_mode == MatchMode.Conquest) _window.InitTokens();
        else LogUnknownMode();
        _window.Init(_mode, _maxScore);
        if (state.WorldState.Client[clientId] is not { } client) return;
        var isMaxLevel = client.AccountLevel == client.AccountMaxLevel;
        _window.SetPlayerInfo(client.Name ?? "", client.AccountLevel, isMaxLevel, client.LeagueGroupId ?? "");
    }

    public void Update(GameState state, uint clientId, bool showTips)
    {
        var world = state.WorldState;
        _window.UpdateScore((int)(world.TeamScore[_allyTeamId]?.Score ?? 0), (int)(world.TeamScore[_enemyTeamId]?.Score ?? 0), _maxScore);
        if (world.Match[SingletonUtils.EntityId] is { } match)
        {
            var seconds = Math.Max(TimeUtils.GetTimeInSeconds(match.StateTimeout, state.ServerTime), 0);
            var isPreparation = match.StateId == MatchState.CombatPreparation;
            _window.UpdateTimer(seconds, isPreparation, showTips && isPreparation);
        }

        if (_mode == MatchMode.Elimination)
        {
            var (allies, enemies) = (world.TeamLives[_allyTeamId], world.TeamLives[_enemyTeamId]);
            _window.UpdateLives(
                allies?.EliminatedPlayerCount ?? 0, allies?.ConnectedPlayerCount ?? 0, enemies?.EliminatedPlayerCount ?? 0,
                enemies?.ConnectedPlayerCount ?? 0);
        }
        else if (_mode == MatchMode.Conquest)
        {
            _window.UpdateTokens((int)(world.AvatarTokens[clientId]?.TokenCount ?? 0));
        }
        else
        {
            LogUnknownMode();
        }
    }

    private void LogUnknownMode() => Log.Error($"Unknown match mode: {_mode}!");
}
