using Tharn.Common;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharnfall.Commands;

namespace Tharnfall.Play;

/// <summary>What the player, or a test, wants of the next match.</summary>
public sealed record PlayOptions
{
    public const int UsualPlayers = 10;

    public int Seed { get; init; }

    /// <summary>The map's meta id; null for all maps in turn.</summary>
    public string? Map { get; init; }

    /// <summary>Null for what the matchmaking says; rehearsals are of Conquest then.</summary>
    public MatchMode? Mode { get; init; }

    /// <summary>Everybody plays this creature.</summary>
    public string? Creature { get; init; }

    /// <summary>The player included.</summary>
    public int Players { get; init; }

    /// <summary>How long a fight on this machine may last; 0 for the usual time.</summary>
    public int Seconds { get; init; }

    /// <summary>What a new player is called; empty for a name that the backend gives.</summary>
    public string PlayerName { get; init; } = "";

    /// <summary>The fight has a free camera, and its interface can be taken away.</summary>
    public bool Films { get; init; }

    /// <summary>The name of the preset that stays, whatever the frame rate says; null for the one that suits.</summary>
    public string? Quality { get; init; }

    /// <summary>The player has said how large the window is to be.</summary>
    public bool HasWindowSize { get; init; }

    /// <summary>Developers choose where each match is.</summary>
    public bool HasLauncher { get; init; }

    /// <summary>Plays in the player's place.</summary>
    public ScriptFile? Script { get; init; }

    /// <summary>Play on this game server in place of this machine.</summary>
    public string? ServerAddress { get; init; }

    public int ServerPort { get; init; }

    /// <summary>Where that server, or those that the backend names, take developers' cheats; null for what the settings say.</summary>
    public int? HttpPort { get; init; }

    /// <summary>Whose account it is: that of a backend on the network, or null for one of the player's own.</summary>
    public (string Host, int Port)? Backend { get; init; }

    /// <summary>Where published content is; null for what the settings say.</summary>
    public string? ContentAddress { get; init; }

    /// <summary>The file of the authority that signed the backend's certificate, if it is no public one.</summary>
    public string? Authority { get; init; }

    /// <summary>The match is what these options say and not what the matchmaker found. Nobody is rewarded for it.</summary>
    public bool IsRehearsal =>
        Script is not { FromHome: true }
        && (Script is not null || Creature is not null || Seconds > 0 || Players != UsualPlayers || Films || HasLauncher);

    /// <summary>Another window of the same user has the stored player: servers and backends meet this one as somebody new.</summary>
    public bool IsGuest { get; init; }

    /// <summary>Puts a simulated network, which keeps the time of the frames, in place of the machine's own.</summary>
    public Func<GameplayServices, GameplayServices>? SimulateNetwork { get; init; }

    /// <summary>Throws where people can play no such map, creature or preset, and says which it has.</summary>
    /// <param name="qualities">The names of all presets.</param>
    public void CheckNames(GameContent content, IEnumerable<string> qualities)
    {
        if (Map is not null && !content.MapDb.ShownMaps.Contains(Map)) throw UsageException.Unknown("map", Map, content.MapDb.ShownMaps);
        var creatures = content.Catalog.Tharns.Where(tharn => tharn.IsAvailableInShop(_ => default))
            .Select(tharn => tharn.BalancePrefix.ToString());
        if (Creature is not null && !creatures.Contains(Creature)) throw UsageException.Unknown("creature", Creature, creatures);

        if (Quality is not null && !qualities.Contains(Quality, StringComparer.OrdinalIgnoreCase))
            throw UsageException.Unknown("quality", Quality, qualities.Select(static name => name.ToLowerInvariant()));
    }
}
