using Client.View;
using Common.ECS;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Keeps one row for each player of the match, in any screen with such a table.</summary>
public sealed class StatisticsUpdateImplementer : IUpdateImplementer<IPlayerStatisticElement>
{
    public const int NoTharn = -1;

    private GameState _lastGameState = null!;
    private IPlayerStatisticTable _statsTable = null!;
    private uint _localPlayerId;
    private uint _allyTeamEntityId;

    /// <param name="gameState">What is shown.</param>
    /// <param name="clientId">The player's avatar.</param>
    /// <param name="allyTeamEntityId">The player's team.</param>
    /// <param name="statsTable">Makes the rows.</param>
    public void InjectData(GameState gameState, uint clientId, uint allyTeamEntityId, IPlayerStatisticTable statsTable) =>
        (_lastGameState, _localPlayerId, _allyTeamEntityId, _statsTable) = (gameState, clientId, allyTeamEntityId, statsTable);

    public ITable GetTable() => _lastGameState.WorldState.Client;

    public bool HasEntityWithId(uint entityId, int entityIndex) => true;

    public CreationResult<IPlayerStatisticElement> Factory(uint entityId, int entityIndex)
    {
        var (client, team) = (_lastGameState.WorldState.Client.CmpAt(entityIndex), _lastGameState.WorldState.TeamRef[entityId]);
        var row = _statsTable.CreateStatsElement(
            team?.TeamId == _allyTeamEntityId, entityId == _localPlayerId, client.Name ?? "", client.AccountId ?? "",
            client.LeagueGroupId ?? "", client.AccountLevel, client.AccountMaxLevel);
        return new CreationResult<IPlayerStatisticElement>(true, row);
    }

    public void Update(uint entityId, int entityIndex, IPlayerStatisticElement view)
    {
        RefreshTharnType(entityId, view);
        var world = _lastGameState.WorldState;
        if (world.AvatarStatistic[entityId] is { } deeds)
            view.SetData(deeds.Kills, deeds.Deaths, deeds.Assist, world.AvatarStatisticVolatile[entityId]?.DamageToPlayers ?? 0);
    }

    public void Dispose(uint entityId, IPlayerStatisticElement view) => view.Dispose();

    public void RefreshTharnType(uint entityId, IPlayerStatisticElement row)
    {
        var member = _lastGameState.RuleBook.DropTeamMember[_lastGameState.WorldState.Avatar[entityId]?.SelectedDropTeamMemberId ?? 0];
        var (type, isEliminated) = (member?.TharnDbId ?? NoTharn, _lastGameState.WorldState.Eliminated[entityId] is not null);
        if (type == row.TharnType && isEliminated == row.IsEliminated) return;
        _statsTable.Refresh(row, type, member?.TharnGrade ?? 0, isEliminated);
        (row.TharnType, row.IsEliminated) = (type, isEliminated);
    }
}
