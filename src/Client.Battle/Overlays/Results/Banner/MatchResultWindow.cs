using Client.View;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Victory, defeat or draw.</summary>
public sealed class MatchResultWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<MatchResultWidget>(prefabsProvider, uiRootProvider, "resultscreen.prefab", true), IMatchResultWindow
{
    private readonly UIMessage _skipClick = new();

    public bool SkipClick => _skipClick.TryGet();

    public void Initialize(GameState gameState, uint clientId)
    {
        if (gameState.WorldState.Match[SingletonUtils.EntityId] is not { } match) return;
        var ally = gameState.WorldState.TeamRef[clientId]?.TeamId ?? 0;
        Fill(Widget.AllyWidget, gameState, match, ally);
        Fill(Widget.EnemyWidget, gameState, match, gameState.GetEnemyTeamId(ally));
        Widget.Play(ally, match.WinnerTeamId, match.EndReason);
    }

    protected override void OnWidgetInstantiate() => Widget.SkipButton.Clicked.AddListener(_skipClick.Set);

    private void Fill(TeamMatchResultWidget panel, GameState state, Match match, uint team)
    {
        var (score, lives) = (state.WorldState.TeamScore[team], state.WorldState.TeamLives[team]);
        Widget.SetTeamData(
            panel, SingletonUtils.GetMatchMode(state), match.WinnerTeamId == team, (int)(score?.Score ?? 0),
            lives?.ConnectedPlayerCount ?? 0, lives?.EliminatedPlayerCount ?? 0);
    }
}
