using Nexarch.Common;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateway.Protocol;
using Nexarch.Persistence.Sql;

namespace Backend.Players;

/// <summary>Finds out who signs in. The install token is the only proof that this backend knows.</summary>
public sealed class SignIn(SqlStorage storage)
{
    private const int MinTokenLength = 32;
    private const int MaxTokenLength = 256;

    /// <summary>A token that nobody has yet, as after the loss of a database, belongs to a new player from now on.</summary>
    public (PlayerId Player, FactorRefs Used, BoundFactors Unused) Identify(Factors? factors)
    {
        if (factors?.InstallToken?.Value is not { Length: > 0 } token)
        {
            var player = NewPlayer();
            return (player, new(), new() { InstallToken = new() { Value = storage.InstallTokens.Create(player) } });
        }

        if (token.Length is < MinTokenLength or > MaxTokenLength)
        {
            throw new InvalidRequestException("This is no install token.");
        }

        var used = new FactorRefs { Types_ = { FactorRefs.Types.FactorType.InstallToken } };
        return (storage.InstallTokens.FindPlayer(token).GetOr(() => storage.InstallTokens.Bind(token, NewPlayer())), used, new());
    }

    private static PlayerId NewPlayer() => new(Guid.NewGuid().ToString("N"));
}
