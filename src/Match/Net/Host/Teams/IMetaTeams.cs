using Nexarch.Domain.Model;

namespace Tharn.Net;

/// <summary>Whether somebody belongs to the match, and where.</summary>
/// <param name="EcsTeamId">The team's entity in the world state.</param>
/// <param name="PlayerName">Null leaves the client's own name.</param>
public readonly record struct TeamAuthResult(bool IsSuccess, uint EcsTeamId, string? PlayerName);

/// <summary>What the match knows of a participant before it connects.</summary>
public interface IPlayerProfile
{
    string PlayerId { get; }

    string Name { get; }

    /// <summary>A bot that belongs to the line-up, not one that stands in for a player.</summary>
    bool IsBotOrigin { get; }

    /// <summary>Unscaled seconds.</summary>
    double CreationTimeS { get; }
}

/// <summary>The line-up of one match.</summary>
public interface IMetaTeams
{
    /// <summary>Places taken by humans, whether they came or not.</summary>
    int ReservedPlayerCount { get; }

    /// <summary>Whether those who were here have used up all places, also if they have left: newcomers need another match.</summary>
    bool IsUsedUp => false;

    IReadOnlyList<IPlayerProfile> Profiles { get; }

    IReadOnlyList<IPlayerProfile> NotConnectedPlayers { get; }

    TeamAuthResult Authenticate(string playerId);

    /// <summary>Whether a player's place may be taken from this device: false where the backend named another one.</summary>
    bool IsFor(string playerId, string deviceId) => true;

    bool IsProfileReady(string playerId);

    /// <summary>What the backend sent of a participant; null for whoever came without it.</summary>
    PlayerProfile? FindProfile(string playerId);

    /// <summary>Takes in members that the backend found for a match that already runs.</summary>
    void Extend(Team newPlayers);

    void RemoveNotConnected(string playerId);
}
