/*
 * Answers small questions about a match state by scanning its tables from the start; nothing is
 * cached, so a call costs up to a full pass.
 */
using Tharn.Common.WorldState;

namespace Tharn.Sim;

public static class ClientExtensions
{
    /// <summary>The first client of the account; id 0 and no row where there is none.</summary>
    public static (uint Id, Client? Client) FindByAccount(this Table<Client> clients, string accountId)
    {
        foreach (var (id, client) in clients)
        {
            if (client.AccountId == accountId) return (id, client);
        }

        return (0, null);
    }
}

public static class TeamExtensions
{
    /// <summary>The other team, or 0 where there is none.</summary>
    public static uint GetEnemyTeamId(this GameState gs, uint allyTeamId)
    {
        // With more than two teams, the first differing id in table order wins.
        foreach (var teamId in gs.WorldState.TeamScore.Ids)
        {
            if (teamId != allyTeamId) return teamId;
        }

        return 0;
    }

    /// <summary>
    /// An area's side comes from the TeamRef row with the same id, which has to exist. Of several
    /// areas on one side the last one stands, and a side without an area stays null.
    /// </summary>
    public static (Common.RuleBook.SpawnArea? Ally, Common.RuleBook.SpawnArea? Enemy) GetSpawnZones(this GameState gs, uint allyTeamId)
    {
        Common.RuleBook.SpawnArea? ally = null, enemy = null;
        foreach (var (id, area) in gs.WorldState.SpawnArea)
        {
            var zone = gs.RuleBook.SpawnArea[area.RulebookId];
            if (gs.WorldState.TeamRef[id]!.TeamId == allyTeamId) ally = zone;
            else enemy = zone;
        }

        return (ally, enemy);
    }
}
