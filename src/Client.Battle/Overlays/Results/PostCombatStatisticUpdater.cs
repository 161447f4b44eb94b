using Client.Tutorials;
using Client.View;
using Session.Models;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Fills the results from the last state of the match.</summary>
public sealed class PostCombatStatisticUpdater : IDisposable
{
    private readonly IPostCombatStatisticWindow _window;
    private readonly ITutorialModel _tutorialModel;
    private readonly TutorialFlag? _toStatisticFlag;
    private readonly CollectionUpdater<IPlayerStatisticElement> _collectionUpdater = new(10);
    private readonly StatisticsUpdateImplementer _implementer = new();
    private uint _localPlayerId;
    private uint _allyTeamId;
    private uint _enemyTeamId;

    public PostCombatStatisticUpdater(IPostCombatStatisticWindow window, ITutorialModel tutorialModel, GameState gameState, uint clientId)
    {
        (_window, _tutorialModel) = (window, tutorialModel);
        _toStatisticFlag = tutorialModel.GetFlag(TutorialFlagType.ToStatistic);
        var team = gameState.WorldState.TeamRef[clientId]?.TeamId ?? 0;
        Initialize(team, gameState.GetEnemyTeamId(team), clientId);
    }

    public void Initialize(uint allyTeamId, uint enemyTeamId, uint localPlayerId)
    {
        (_allyTeamId, _enemyTeamId, _localPlayerId) = (allyTeamId, enemyTeamId, localPlayerId);
        ShowTutorial();
    }

    public void ShowTutorial()
    {
        if (_toStatisticFlag is null)
        {
            _window.HideAllTutorialFlags();
            return;
        }

        _window.ShowTutorialFlag();
        _toStatisticFlag.IsShown = true;
        _tutorialModel.FlagViewCountIncrement(_toStatisticFlag);
    }

    /// <param name="gameState">The last one of the match.</param>
    public void Update(GameState gameState)
    {
        _implementer.InjectData(gameState, _localPlayerId, _allyTeamId, _window);
        _collectionUpdater.ProcessUpdate(_implementer);
        if (gameState.WorldState.Match[SingletonUtils.EntityId] is not { } match) return;
        UpdateTeam(gameState, match.WinnerTeamId, _allyTeamId);
        UpdateTeam(gameState, match.WinnerTeamId, _enemyTeamId);
        _window.Update(_allyTeamId, match.WinnerTeamId, match.EndReason);
    }

    /// <summary>Once a frame while the results are open.</summary>
    public void Update(IMetaData? metaData)
    {
        if (_window.Switch.TryGet())
        {
            _window.SwitchWindows();
            ShowTutorial();
        }

        if (metaData is not null) UpdateRewardTimer(metaData);
    }

    public void UpdateRewardTimer(IMetaData metaData)
    {
        if (metaData.LatestPlayerSnapshot is { } player && player.RewardLimit.RewardLimitDate().TryGetValue(out var reset)
            && reset > metaData.MetaServerTime)
        {
            _window.UpdateRewardLimitTimer(reset - metaData.MetaServerTime);
        }
    }

    public void Dispose()
    {
        _collectionUpdater.Dispose(_implementer);
        if (_toStatisticFlag is { } flag && flag.CurrentViewCount >= flag.Settings.MaxViewCount)
            _tutorialModel.SetFlagAsFinished(flag, TutorialFlagResult.Completed);
    }

    private void UpdateTeam(GameState state, uint winTeam, uint team)
    {
        var (score, lives) = ((int)(state.WorldState.TeamScore[team]?.Score ?? 0), state.WorldState.TeamLives[team]);
        _window.UpdateTeamData(
            _allyTeamId, team, winTeam, SingletonUtils.GetMatchMode(state), score, lives?.ConnectedPlayerCount ?? 0,
            lives?.EliminatedPlayerCount ?? 0);
    }
}
