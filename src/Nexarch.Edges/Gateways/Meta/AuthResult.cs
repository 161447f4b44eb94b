using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Nexarch.Gateway.Client.Domain.Model.Auth;

/// <summary>How a sign-in ended: one of the classes of <see cref="AuthResult"/>.</summary>
public interface IAuthResult
{
    T Accept<T>(IAuthResultVisitor<T> visitor);
}

/// <summary>Handles every end of a sign-in.</summary>
public interface IAuthResultVisitor<out T>
{
    T Visit(AuthResult.Authenticated result);

    T Visit(AuthResult.Ambiguous result);

    T Visit(AuthResult.BadFactors result);
}

public static class AuthResult
{
    /// <summary>The factors belong to one player.</summary>
    public sealed class Authenticated(
        PlayerId playerId,
        PlayerDataVersion playerVersion,
        PlayerSnapshot playerSnapshot,
        Transaction transaction,
        Factors used,
        BoundFactors unused) : IAuthResult
    {
        public PlayerId PlayerId { get; } = playerId;

        public PlayerDataVersion PlayerVersion { get; } = playerVersion;

        public PlayerSnapshot PlayerSnapshot { get; } = playerSnapshot;

        /// <summary>What signing in did to the player's data; its attributes tell of a new player.</summary>
        public Transaction Transaction { get; } = transaction;

        public Factors Used { get; } = used;

        public BoundFactors Unused { get; } = unused;

        public T Accept<T>(IAuthResultVisitor<T> visitor) => visitor.Visit(this);

        public override string ToString() =>
            $"PlayerId={PlayerId},PlayerVersion={PlayerVersion},PlayerSnapshot={PlayerSnapshot},Used={Used},Unused={Unused}";
    }

    /// <summary>The factors belong to several players, and somebody must choose.</summary>
    public sealed class Ambiguous(IEnumerable<Player> players) : IAuthResult
    {
        public IReadOnlyList<Player> Players { get; } = players.ToArray();

        public T Accept<T>(IAuthResultVisitor<T> visitor) => visitor.Visit(this);

        public override string ToString() => $"Players={string.Join(",", Players)}";
    }

    /// <summary>One of several players whom the factors may mean.</summary>
    public sealed class Player(PlayerId playerId, PlayerSnapshot playerSnapshot, Factors used, BoundFactors unused)
    {
        public PlayerId PlayerId { get; } = playerId;

        public PlayerSnapshot PlayerSnapshot { get; } = playerSnapshot;

        public Factors Used { get; } = used;

        public BoundFactors Unused { get; } = unused;

        public override string ToString() => $"PlayerId={PlayerId},PlayerSnapshot={PlayerSnapshot},Used={Used},Unused={Unused}";
    }

    /// <summary>The backend refused some factors.</summary>
    public sealed class BadFactors(Factors invalid, Factors expired) : IAuthResult
    {
        public Factors Invalid { get; } = invalid;

        public Factors Expired { get; } = expired;

        public T Accept<T>(IAuthResultVisitor<T> visitor) => visitor.Visit(this);

        public override string ToString() => $"Invalid={Invalid},Expired={Expired}";
    }
}
