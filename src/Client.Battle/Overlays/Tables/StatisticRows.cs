using Client.Texts;
using Tharn.Content;

namespace Client.Battle;

/// <summary>How a row lies in its table.</summary>
public enum StatisticRowLayoutColor
{
    Empty = 0,
    Self = 1,
    Row = 2,
}

/// <summary>The rows of both teams and their order, for every screen with such a table.</summary>
internal sealed class StatisticRows(CombatStatisticsWidget table, ITharnDb tharnDb)
{
    private readonly List<PlayerStatisticElement> _allies = new(10);
    private readonly List<PlayerStatisticElement> _enemies = new(10);

    public IEnumerable<PlayerStatisticElement> All => _allies.Concat(_enemies);

    public IPlayerStatisticElement Create(bool ally, bool self, string name, string clientId, string leagueId, int level, int maxLevel)
    {
        var row = table.PlayerStatElementPrefab.CopyTo(ally ? table.AllyRootElements : table.EnemyRootElements);
        (row.Self, row.HasChanges, row.ClientId) = (self, true, clientId);
        row.PlayerName.WriteTyped(name);
        row.SetLeagueIcon(string.IsNullOrEmpty(leagueId) ? null : tharnDb.GetLeagueSettings(leagueId)?.SmallIcon, self);
        row.SetProgression(level, level == maxLevel);
        row.InitRating(false);
        row.SetColor();
        (ally ? _allies : _enemies).Add(row);
        return row;
    }

    public void Refresh(IPlayerStatisticElement row, int tharnType, int rank, bool isEliminated)
    {
        if (isEliminated) row.SetEliminated();
        else if (tharnType == StatisticsUpdateImplementer.NoTharn) row.SetWaitingForChooseTharn();
        else row.SetRoleSprite(tharnDb.GetUi(tharnType)?.TharnIcon, rank);
    }

    public void SortChanged()
    {
        SortChanged(_allies);
        SortChanged(_enemies);
    }

    /// <summary>The best come first on the screen, and last in the sorted list.</summary>
    private static void SortChanged(List<PlayerStatisticElement> rows)
    {
        var hasChanges = false;
        for (var index = rows.Count - 1; index >= 0; index--)
        {
            var row = rows[index];
            if (row.IsDestroyed)
            {
                // Whoever left leaves a gap that the others close.
                rows.RemoveAt(index);
                hasChanges = true;
                continue;
            }

            hasChanges |= row.HasChanges;
            row.HasChanges = false;
        }

        if (!hasChanges) return;
        rows.Sort();
        for (var index = 0; index < rows.Count; index++)
        {
            var (row, place) = (rows[rows.Count - 1 - index], index);
            row.SetPlace(place);
            var color = place % 2 == 0 ? StatisticRowLayoutColor.Row : StatisticRowLayoutColor.Empty;
            row.RowStyle.ApplyStyle((int)(row.Self ? StatisticRowLayoutColor.Self : color));
        }
    }
}
