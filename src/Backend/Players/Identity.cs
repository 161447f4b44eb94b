using Nexarch.Gateway.Protocol;

namespace Backend.Players;

/// <summary>Who signs in.</summary>
public abstract record Identity
{
    /// <param name="Unused">By what else the player can sign in from now on.</param>
    public sealed record Player(PlayerId Id, FactorRefs Used, BoundFactors Unused) : Identity;

    /// <summary>His installation belongs to one player and his account to another: he has to choose.</summary>
    public sealed record Two(PlayerId OfInstallation, PlayerId OfAccount) : Identity;

    /// <summary>He has said that an account is his, and has not proved it.</summary>
    public sealed record Unproved(bool IsExpired) : Identity;
}
