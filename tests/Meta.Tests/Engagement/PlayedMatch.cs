using static Tharn.Meta.DirezIrorodedGameStatistics;

namespace Tharn.Meta.Tests;

/// <summary>What a match server counts.</summary>
internal static class PlayedMatch
{
    /// <summary>The player was the best of his team, and it won.</summary>
    public static DirezIrorodedGameStatistics Win(TharnPlayerSnapshot player, string name = "player") => new()
    {
        WinnerTeam = "a", WinnerTeamScores = 100, SpawnType = SpawnType.Tokens,
        Players =
        [
            new PlayerStatistics
            {
                PlayerId = name, Team = "a", KillsCount = 5,
                DropTeam =
                [
                    new DropTeamTharn
                    {
                        Id = player.Inventory.FindAllTharn()[0].Id.Value, Spawned = true, TharnDbId = 1,
                        TharnKills = [new TharnKill { KilledTharnDbId = 2, Count = 3 }],
                    },
                ],
            },
            new PlayerStatistics { PlayerId = "bot:2", Team = "a", IsBot = true, KillsCount = 1, DeathsCount = 1 },
            new PlayerStatistics { PlayerId = "bot:1", Team = "b", IsBot = true, KillsCount = 9 },
        ],
    };

    /// <summary>His team lost, and nobody in it did less: no match pays worse.</summary>
    public static DirezIrorodedGameStatistics Lose(TharnPlayerSnapshot player)
    {
        var match = Win(player);
        match.WinnerTeam = "b";
        match.Players![0].KillsCount = 0;
        match.Players[0].DropTeam![0].TharnKills = [];
        match.Players.AddRange(Enumerable.Range(3, 3).Select(static bot =>
            new PlayerStatistics { PlayerId = $"bot:{bot}", Team = "a", IsBot = true, KillsCount = 1 }));
        return match;
    }
}
