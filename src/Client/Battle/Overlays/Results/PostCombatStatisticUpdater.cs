/*
 * Carries the final state of a match into the results window and looks after the tutorial flag
 * shown there. The constructor fixes the player, both teams and the flag, and shows the flag at
 * once. Update with a state fills the player rows, the two teams and the result; Update with a
 * time is the frame step, which turns the page on request and refreshes the reward timer. Dispose
 * releases the rows and decides whether the flag is done.
 */
using Client.Screens;
using Client.Tutorials;
using Client.View.Updating;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle.Overlays;

/// <summary>Fills the results from the last state of the match.</summary>
public sealed class PostCombatStatisticUpdater : IDisposable
{
    private readonly IPostCombatStatisticWindow _window;
    private readonly ITutorialModel _tutorialModel;
    private readonly TutorialFlag? _toStatisticFlag;
    private readonly CollectionUpdater<IPlayerStatisticElement> _collectionUpdater = new(10);
    private readonly StatisticsUpdateImplementer _implementer = new();
    private readonly uint _localPlayerId;
    private readonly uint _allyTeamId;
    private readonly uint _enemyTeamId;

    public PostCombatStatisticUpdater(IPostCombatStatisticWindow window, ITutorialModel tutorialModel, GameState gameState, uint clientId)
    {
        (_window, _tutorialModel, _localPlayerId) = (window, tutorialModel, clientId);
        _toStatisticFlag = tutorialModel.GetFlag(TutorialFlagType.ToStatistic);
        // A player without a team gets 0, and the enemy team is derived from that value.
        _allyTeamId = gameState.WorldState.TeamRef[clientId]?.TeamId ?? 0;
        _enemyTeamId = gameState.GetEnemyTeamId(_allyTeamId);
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
        // Each showing counts as a view, so opening the window makes one and every turn of the
        // page another.
        _tutorialModel.FlagViewCountIncrement(_toStatisticFlag);
    }

    /// <param name="gameState">The last one of the match.</param>
    /// <param name="placeInTeam">By account, where a backend has ranked the players.</param>
    public void Update(GameState gameState, Func<string, int?>? placeInTeam = null)
    {
        // The implementer gets its data first, because ProcessUpdate then works through it to fill
        // the rows.
        _implementer.InjectData(gameState, _localPlayerId, _allyTeamId, _window, placeInTeam);
        _collectionUpdater.ProcessUpdate(_implementer);
        // Without a match entry the rows above are still filled; only the teams and the result are
        // left out.
        if (gameState.WorldState.Match[SingletonUtils.EntityId] is not { } match) return;
        var ally = UpdateTeam(gameState, match.WinnerTeamId, _allyTeamId);
        var enemy = UpdateTeam(gameState, match.WinnerTeamId, _enemyTeamId);
        _window.Update(ally, enemy, _allyTeamId, match.WinnerTeamId, match.EndReason);
    }

    /// <summary>Once a frame while the results are open.</summary>
    /// <param name="untilReset">How long until the day's rewards begin anew.</param>
    public void Update(TimeSpan? untilReset)
    {
        if (_window.Switch.TryGet())
        {
            // The page turns before the flag is shown, so that the flag can fit the page now open.
            _window.SwitchWindows();
            ShowTutorial();
        }

        if (untilReset is { } delay && delay > TimeSpan.Zero) _window.UpdateRewardLimitTimer(delay);
    }

    public void Dispose()
    {
        _collectionUpdater.Dispose(_implementer);
        // The flag is finished only on closing. With a MaxViewCount of 3, opening the window and
        // turning the page twice is enough if the count began at 0.
        if (_toStatisticFlag is { } flag && flag.CurrentViewCount >= flag.Settings.MaxViewCount)
            _tutorialModel.SetFlagAsFinished(flag, TutorialFlagResult.Completed);
    }

    private int UpdateTeam(GameState state, uint winTeam, uint team)
    {
        // A team without a score or lives entry shows zeros. The cast drops any fraction of the
        // score.
        var (score, lives) = ((int)(state.WorldState.TeamScore[team]?.Score ?? 0), state.WorldState.TeamLives[team]);
        _window.UpdateTeamData(
            _allyTeamId, team, winTeam, SingletonUtils.GetMatchMode(state), score, lives?.ConnectedPlayerCount ?? 0,
            lives?.EliminatedPlayerCount ?? 0);
        return score;
    }
}
