using Nexarch.Gateway.Protocol;
using Nexarch.Persistence.Sql;
using static Nexarch.Gateway.Protocol.FactorRefs.Types;

namespace Backend.Players;

/// <summary>
/// Finds out who signs in: by the token of the installation, by an account of the device, or by both. The first that is known brings the
/// other one with it.
/// </summary>
public sealed class SignIn(SqlStorage storage, AccountProofs proofs, BackendSettings settings)
{
    private const int MinTokenLength = 32;
    private const int MaxTokenLength = 256;

    /// <summary>A token that nobody has yet, as after the loss of a database, belongs to a new player from now on.</summary>
    /// <param name="admit">Called before a new player is made; null where all are welcome.</param>
    public Identity Identify(AuthRequest request, Action? admit = null)
    {
        var token = ReadToken(request.Factors);
        if (request.Factors?.GoogleIdToken?.Value is not { Length: > 0 } proof)
        {
            return token is null
                ? Begin(FindOwner(token) ?? NewPlayer())
                : Know(FindOwner(token) ?? storage.InstallTokens.Bind(token, NewPlayer()), FactorType.InstallToken);
        }

        var (account, isExpired) = proofs.Check(proof);
        if (account is null) return new Identity.Unproved(isExpired);
        var (ofToken, ofAccount) = (FindOwner(token), storage.PlatformAccounts.FindPlayer(account).GetOrElse(null));
        // A player who has an account already does not get a stranger's who plays on the same machine.
        if (ofAccount is null && !request.BindDisabled)
        {
            ofAccount = storage.PlatformAccounts.Bind(account,
                ofToken is null || storage.PlatformAccounts.HasAccount(ofToken) ? NewPlayer() : ofToken);
        }
        ofAccount ??= ofToken ?? NewPlayer();
        if (token is null) return Begin(ofAccount, FactorType.GoogleIdToken);
        ofToken ??= storage.InstallTokens.Bind(token, ofAccount);
        return ofToken == ofAccount
            ? Know(ofToken, FactorType.InstallToken, FactorType.GoogleIdToken)
            : new Identity.Two(ofToken, ofAccount);

        PlayerId NewPlayer()
        {
            admit?.Invoke();
            return new(Guid.NewGuid().ToString("N"));
        }
    }

    private static string? ReadToken(Factors? factors) => factors?.InstallToken?.Value switch
    {
        null or "" => null,
        { Length: < MinTokenLength or > MaxTokenLength } => throw new InvalidRequestException("This is no install token."),
        var token => token,
    };

    private static Identity Know(PlayerId player, params FactorType[] used) =>
        new Identity.Player(player, new() { Types_ = { used } }, new());

    /// <summary>An installation without a token gets one.</summary>
    private Identity Begin(PlayerId player, params FactorType[] used) => new Identity.Player(
        player, new() { Types_ = { used } }, new() { InstallToken = new() { Value = storage.InstallTokens.Create(player) } });

    /// <param name="token">Null for an installation that has none, or has lost it.</param>
    private PlayerId? FindOwner(string? token) =>
        (token is not null ? storage.InstallTokens.FindPlayer(token)
            : settings.BelongsToPlayer ? storage.Queries.FindLastPlayer()
            : default).GetOrElse(null);
}
