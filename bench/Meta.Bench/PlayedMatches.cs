/*
 * Turns recorded bot matches into the statistics of a match that a simulated player has just
 * played. The table is read once, when the object is made, and grouped by match and mode. Draw
 * picks a match and a row with the wanted result, puts the player in that row and lets Share
 * divide its numbers among the player's creatures. Chance comes only from the caller's Random,
 * which is used in a fixed order: match, row, creatures.
 */
using static Tharn.Meta.DirezIrorodedGameStatistics;

namespace Tharn.Meta.Bench;

/// <summary>What bots did in real matches. A simulated player takes the place of one of them.</summary>
internal sealed class PlayedMatches
{
    /// <summary>
    /// A row is a function from the name of a column to its text. The first row decides the mode of
    /// the whole match, and any mode but "Conquest" counts as Lives. Rows keep their order from the
    /// table, and Draw finds a player by that order.
    /// </summary>
    private readonly ILookup<SpawnType, IReadOnlyList<Func<string, string>>> _matches = Table.Read("matches")
        .GroupBy(row => row("match"))
        .ToLookup(match => match.First()("mode") == "Conquest" ? SpawnType.Tokens : SpawnType.Lives,
            match => (IReadOnlyList<Func<string, string>>)[.. match]);

    public DirezIrorodedGameStatistics Draw(Random random, SpawnType mode, bool won, string playerId, IReadOnlyList<Tharn> team)
    {
        // A mode without matches gives an empty list, and the pick below then throws. The same
        // holds for a match without a row of the wanted result.
        var matches = _matches[mode].ToList();
        var match = matches[random.Next(matches.Count)];
        var places = match.Index().Where(row => row.Item("won") == (won ? "1" : "0")).ToList();
        var place = places[random.Next(places.Count)].Index;
        // One entry for each row in the same order, so place fits this list too. With place 3 the
        // player stands where "bot:4" would be, and the others keep their numbers.
        var participants = match.Index().Select(row => new PlayerStatistics
        {
            PlayerId = row.Index == place ? playerId : $"bot:{row.Index + 1}",
            IsBot = row.Index != place,
            Team = row.Item("team") == "1" ? "a" : "b",
            KillsCount = row.Item.Int("kills"),
            DeathsCount = row.Item.Int("deaths"),
            AssistsCount = row.Item.Int("assists"),
            CapturedTowersCount = row.Item.Int("captures"),
            TowerDestroyedCount = row.Item.Int("towers_destroyed"),
            DamageToTharn = row.Item.Int("damage"),
            DamageToTowers = row.Item.Int("damage_to_towers"),
            LongestKillStreak = row.Item.Int("kill_streak"),
            EarnedTokensCount = row.Item.Int("tokens"),
            SpawnedTharnCount = row.Item.Int("creatures_spawned"),
        }).ToList();
        // Set afterwards, because Share needs the finished numbers of the player.
        participants[place].DropTeam = Share(random, participants[place], team);
        return new DirezIrorodedGameStatistics
        {
            SpawnType = mode,
            WinnerTeam = match.First(row => row("won") == "1")("team") == "1" ? "a" : "b",
            WinnerTeamScores = 100,
            Players = participants,
        };
    }

    /// <summary>Each creature of the team has done its part.</summary>
    private static DropTeamTharn[] Share(Random random, PlayerStatistics player, IReadOnlyList<Tharn> team)
    {
        // Sorting by random keys shuffles the team, and the first ones count as spawned. If the
        // bot spawned more creatures than the team has, all of them fought.
        var fought = team.OrderBy(_ => random.Next()).Take(player.SpawnedTharnCount).ToHashSet();
        // Damage is divided evenly over the whole team, also over creatures that did not fight.
        // Captures and kills go undivided to the first creature.
        return
        [
            .. team.Select((tharn, index) => new DropTeamTharn
            {
                Id = tharn.Id.Value,
                TharnDbId = tharn.TharnDbId,
                Spawned = fought.Contains(tharn),
                DamageCounter = player.DamageToTharn / team.Count,
                TowerDamageCounter = player.DamageToTowers / team.Count,
                CapturedTowerCount = index == 0 ? player.CapturedTowersCount : 0,
                TharnKills = index == 0 && player.KillsCount > 0 ? [new TharnKill { KilledTharnDbId = 1, Count = player.KillsCount }] : [],
            }),
        ];
    }
}
