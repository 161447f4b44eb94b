using System.Security.Cryptography;
using Nexarch.Common;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Squads;

namespace Nexarch.Matchmaking.Model.Squads;

/// <summary>The rules that the backend keeps squads by.</summary>
public sealed class SquadSettings
{
    public static readonly ISquadIdGenerator DefaultIdGenerator = new RandomSquadIdGenerator(6);
    public static readonly TimeSpan DefaultSquadInactivityTimeout = TimeSpan.FromMinutes(10);
    public static readonly TimeSpan DefaultSquadCreationCooldown = TimeSpan.FromSeconds(5);
    public static readonly TimeSpan DefaultMemberConnectionTimeout = TimeSpan.FromSeconds(5);

    public ISquadIdGenerator IdGenerator { get; set; } = DefaultIdGenerator;

    public TimeSpan SquadInactivityTimeout { get; set; } = DefaultSquadInactivityTimeout;

    public TimeSpan SquadCreationCooldown { get; set; } = DefaultSquadCreationCooldown;

    public TimeSpan MemberConnectionTimeout { get; set; } = DefaultMemberConnectionTimeout;

    public int MaxMembers { get; set; } = 6;
}

/// <summary>Reads the rules from a catalog.</summary>
public interface ISquadSettingsProvider
{
    SquadSettings Get(ICatalog catalog);
}

/// <summary>Makes the ids of new squads.</summary>
public interface ISquadIdGenerator
{
    SquadId Generate();
}

/// <summary>Makes ids that players can read to each other: no two characters look or sound alike.</summary>
public sealed class RandomSquadIdGenerator(int length) : ISquadIdGenerator
{
    private const string Characters = "23456789abcdefghjkmnpqrstuvwxyz";

    private readonly int _length = Ensure.Positive(length, nameof(length));

    public SquadId Generate() => new(RandomNumberGenerator.GetString(Characters, _length));
}
