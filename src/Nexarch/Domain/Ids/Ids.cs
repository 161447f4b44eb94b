using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model;

/// <summary>A mark on catalog entries by which the game finds them.</summary>
public sealed class Tag(string id) : StringId<Tag>(id), ILoggable
{
    private static readonly Interner<Tag> Known = new(text => new Tag(text));

    public static Tag ValueOf(string text) => Known.Get(text);

    public static implicit operator Tag(string text) => ValueOf(text);

    public LogPair ToLogPair() => new("tag", Value);
}

/// <summary>A player's language.</summary>
public sealed class Locale(string id) : StringId<Locale>(id)
{
    /// <summary>Clients name their language, and it is stored with the player.</summary>
    public const int MaxLength = 16;
}

/// <summary>One match.</summary>
public sealed class GameId(string id) : StringId<GameId>(id), ILoggable
{
    public static GameId Generate() => new(Guid.NewGuid().ToString("N"));

    public LogPair ToLogPair() => new("game_id", Value);
}

/// <summary>The lobby that a hosted game belongs to.</summary>
public sealed class LobbyId(string id) : StringId<LobbyId>(id), ILoggable
{
    public LogPair ToLogPair() => new("lobby_id", Value);
}

/// <summary>A team of a match.</summary>
public sealed class TeamId(string id) : StringId<TeamId>(id);
