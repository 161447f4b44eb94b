using Tharn.Common;

namespace Tharnfall.Play;

/// <summary>What the player, or a test, wants of the next match.</summary>
public sealed record PlayOptions
{
    public int Seed { get; init; }

    /// <summary>The map's meta id.</summary>
    public string Map { get; init; } = "";

    public MatchMode Mode { get; init; }

    /// <summary>Play this creature without being asked.</summary>
    public string? Creature { get; init; }

    /// <summary>The player included.</summary>
    public int Players { get; init; }

    public string PlayerName { get; init; } = "You";

    /// <summary>Play on this game server in place of this machine.</summary>
    public string? ServerAddress { get; init; }

    public int ServerPort { get; init; }
}
