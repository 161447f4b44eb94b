using Client.View;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Both teams and the best players so far, in the middle of a match.</summary>
public sealed class MatchStatisticWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<MatchStatisticWidget>(prefabsProvider, uiRootProvider, "matchstatistic.prefab", true), IMatchStatisticWindow
{
    private StatisticRows _rows = null!;

    public IBattleInfoBarWindow BattleInfoBar { get; private set; } = null!;

    public void Update() => _rows.SortChanged();

    public void UpdateCombatRanks(CombatRanksData data) => Widget.CombatTopRanksWidget.Update(data);

    public void Refresh(IPlayerStatisticElement row, int tharnType, int rank, bool isEliminated) =>
        _rows.Refresh(row, tharnType, rank, isEliminated);

    public IPlayerStatisticElement CreateStatsElement(
        bool ally, bool self, string name, string clientId, string leagueId, int level, int maxLevel) =>
        _rows.Create(ally, self, name, clientId, leagueId, level, maxLevel);

    protected override void OnWidgetInstantiate()
    {
        _rows = new StatisticRows(Widget.CombatStatisticsWidget, tharnDb);
        BattleInfoBar = new BattleInfoBarWindow(Widget.BattleInfoBarWidget, tharnDb);
    }
}
