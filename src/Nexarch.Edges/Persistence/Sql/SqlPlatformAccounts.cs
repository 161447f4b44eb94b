using Nexarch.Common;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Persistence.Sql;

/// <summary>The accounts elsewhere by which players sign in. Only who has proved that an account is his may be looked up here.</summary>
public sealed class SqlPlatformAccounts
{
    private readonly SqlDatabase _database;

    internal SqlPlatformAccounts(SqlDatabase database) => _database = database;

    /// <summary>Gives an account to the player, and tells whose it is: somebody else's if it came twice at once.</summary>
    public PlayerId Bind(string accountId, PlayerId playerId)
    {
        _database.Write(session => session.Execute(
            "INSERT INTO platform_accounts VALUES ($1, $2, $3) ON CONFLICT DO NOTHING", accountId, playerId.Value, DateTime.UtcNow.Ticks));
        return FindPlayer(accountId).Value;
    }

    public Option<PlayerId> FindPlayer(string accountId) => _database.Read(session => session.Find(
        "SELECT player_id FROM platform_accounts WHERE account_id = $1", row => new PlayerId(row.GetString(0)), accountId));

    public bool HasAccount(PlayerId playerId) => _database.Read(session => session.Find(
        "SELECT account_id FROM platform_accounts WHERE player_id = $1 LIMIT 1", row => row.GetString(0), playerId.Value)).IsExists;
}
