using System.Security.Cryptography;
using System.Text;

namespace Nexarch.Persistence.Sql;

/// <summary>
/// Remembers which order of an operator an id belongs to: given again after a failure it is the same order, and no other one passes for it.
/// </summary>
public sealed class SqlOrders
{
    private readonly SqlDatabase _database;

    internal SqlOrders(SqlDatabase database) => _database = database;

    /// <summary>False when the id belongs to an order with another content.</summary>
    public bool Claim(string id, string content, DateTime now)
    {
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes(content));
        return _database.Write(session =>
        {
            session.Execute("INSERT INTO operator_orders VALUES ($1, $2, $3) ON CONFLICT DO NOTHING", id, hash, now.Ticks);
            return session.Find("SELECT 1 FROM operator_orders WHERE order_id = $1 AND content_hash = $2", _ => true, id, hash).IsExists;
        });
    }

    /// <summary>The order that claimed its id at this time has changed nothing: a corrected one may have the same.</summary>
    public void Release(string id, DateTime claimedAt) => _database.Write(session =>
        session.Execute("DELETE FROM operator_orders WHERE order_id = $1 AND given_at = $2", id, claimedAt.Ticks));

    public void Forget(DateTime before) =>
        _database.Write(session => session.Execute("DELETE FROM operator_orders WHERE given_at < $1", before.Ticks));
}
