using System.Security.Cryptography;
using System.Text;
using Nexarch.Common;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Persistence.Sql;

/// <summary>The tokens by which installations of the game sign in. A player can have several; none can be read back from here.</summary>
public sealed class SqlInstallTokens
{
    private const int TokenLength = 32;

    private readonly SqlDatabase _database;

    internal SqlInstallTokens(SqlDatabase database) => _database = database;

    /// <summary>Makes a new token for the player.</summary>
    public string Create(PlayerId playerId)
    {
        var token = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(TokenLength));
        Bind(token, playerId);
        return token;
    }

    /// <summary>Gives a token to the player, and tells whose it is: somebody else's if it came twice at once.</summary>
    public PlayerId Bind(string token, PlayerId playerId)
    {
        _database.Write(session => session.Execute(
            "INSERT INTO install_tokens VALUES ($1, $2, $3) ON CONFLICT DO NOTHING", Hash(token), playerId.Value, DateTime.UtcNow.Ticks));
        return FindPlayer(token).Value;
    }

    public Option<PlayerId> FindPlayer(string token) => _database.Read(session => session.Find(
        "SELECT player_id FROM install_tokens WHERE token_hash = $1", row => new PlayerId(row.GetString(0)), Hash(token)));

    /// <summary>Tokens are long and random, so a plain hash gives nothing away.</summary>
    private static byte[] Hash(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));
}
