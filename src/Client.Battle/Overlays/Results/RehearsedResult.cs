using Engine;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Sandbox;
using Tharn.Common;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Systems;
using Attributes = System.Collections.Generic.Dictionary<Nexarch.Domain.Model.Bundles.BundlePath, Nexarch.Domain.Model.Bundles.BundleValue>;

namespace Client.Battle;

/// <summary>
/// A made-up match that is over, and what a backend would have stored of it. For looking at the results alone and for their tests: change
/// the attributes as you like before you ask for the records.
/// </summary>
public sealed class RehearsedResult
{
    /// <summary>Name and account of the player.</summary>
    public const string PlayerId = "Runa";

    public static readonly DateTimeOffset Now = new(2030, 1, 1, 12, 0, 0, TimeSpan.Zero);

    /// <summary>Each team from its best to its last, the player's first.</summary>
    private static readonly (string Name, uint Kills, uint Deaths, uint Assists, int Rating, AchievementType[] Medals)[] Players =
    [
        (PlayerId, 9, 2, 6, 28, [AchievementType.Mvp, AchievementType.BestInTeam, AchievementType.TopKills, AchievementType.LeastDeath]),
        ("Tavi", 7, 4, 8, 21, [AchievementType.TopTowerDamage, AchievementType.TopAssists]), ("Ines", 6, 5, 5, 18, []),
        ("Yuna", 4, 5, 7, 17, [AchievementType.TopTowersCaptured]), ("Bram", 3, 6, 7, 14, []),
        ("Sable", 8, 5, 3, -9, [AchievementType.BestInTeam, AchievementType.TopKillStreaks]), ("Nadir", 6, 5, 6, -12, []),
        ("Quill", 5, 6, 4, -14, [AchievementType.TopDamage]), ("Wren", 4, 6, 5, -15, []), ("Pavel", 2, 7, 3, -19, []),
    ];

    private static readonly int TeamSize = Players.Length / 2;

    public RehearsedResult(ContentLibrary content)
    {
        var changes = content.Load<AuthoredCatalogPart>("rehearsedcatalog.asset").Settings;
        Catalog = TharnCatalog.Create(content.Load<AuthoredCatalog>("catalog.asset").ToCatalog(changes));
        Fight = new RehearsedFight(
            [.. Players.Select((player, index) => new RehearsedFight.Fighter(player.Name, index < TeamSize, 0, 1, 1, 0, 0, 3))]);
        for (var index = 0; index < Players.Length; index++) Add(index);
        End(RehearsedFight.OwnTeam, MatchEndReason.Score);
    }

    public RehearsedFight Fight { get; }

    public TharnCatalog Catalog { get; }

    /// <summary>By account.</summary>
    public Dictionary<string, Attributes> Scorelines { get; } = [];

    /// <summary>The player's before the match paid him.</summary>
    public Attributes Profile { get; } = new() { ["lvl_actual"] = 22, ["exp"] = 3550, ["league/rating"] = 1440 };

    /// <summary>What the match has changed in it.</summary>
    public Attributes ProfileAfter { get; } = new()
    {
        ["exp"] = 3640, ["daily_farmed__soft"] = 7420, ["daily_farmed__hard"] = 40, ["battle_ad_bonus/battle_id"] = "rehearsal",
        ["battle_ad_bonus/soft"] = 930, ["battle_ad_bonus/hard"] = 6,
    };

    /// <summary>The fourth place of his team.</summary>
    public Attributes LastPlace { get; } = new() { ["tharn_id"] = 4, ["unlocked/player_level"] = true };

    public ExperimentsSnapshot Experiments { get; set; } = ExperimentsSnapshot.Empty;

    public GameResult GameResult => new(Scorelines.Select(line =>
        new GameResult.Player(new PlayerId(line.Key), Snapshot(Profile), new PlayerGameResultScoreline(Bundle(line.Value)))));

    public TharnPlayerSnapshot Before => new(Snapshot(Profile), PlayerDataVersion.Initial, Catalog);

    public TharnPlayerSnapshot After =>
        new(Snapshot(new MergedAttributes(Bundle(Profile), Bundle(ProfileAfter)).ToDictionary()), PlayerDataVersion.Initial, Catalog);

    private GameState State => Fight.State;

    /// <param name="winner">0 for a draw.</param>
    public void End(uint winner, MatchEndReason reason)
    {
        var match = State.WorldState.Match[SingletonUtils.EntityId]!;
        (match.WinnerTeamId, match.EndReason) = (winner, reason);
        foreach (var (team, score) in State.WorldState.TeamScore) score.Score = team == winner ? 1000 : 742;
    }

    private static ReadonlyBundle Bundle(Attributes attributes) => new(attributes, copyOnWrite: true);

    private static ItemSnapshot Item(int id, string blueprint, Attributes attributes) =>
        new(new ItemId(id), ItemBlueprintId.ValueOf(blueprint), Now.UtcDateTime, Bundle(attributes));

    private static ItemSnapshot Creature(int id, string name, int level, int exp = 0) =>
        Item(id, $"{name}_showcase", new() { ["balance"] = name, ["level"] = level, ["exp"] = exp });

    private void Add(int index)
    {
        var (name, kills, deaths, assists, rating, medals) = Players[index];
        var (world, id, isAlly) = (State.WorldState, RehearsedFight.ClientId + (uint)index, index < TeamSize);
        var (client, deeds, damage) = (world.Client[id]!, world.AvatarStatistic[id]!, world[id]!.AddAvatarStatisticVolatile());
        (client.AccountId, client.AccountLevel, client.AccountMaxLevel) = (name, 1 + ((index + 1) % 3), 3);
        client.LeagueGroupId = Catalog.Leagues.Groups.Groups.ElementAt((index * index + 1) % 3).Id.Value;
        (deeds.Kills, deeds.Deaths, deeds.Assist, deeds.MaxKillStreak) = (kills, deaths, assists, kills / 2 + (isAlly ? 0u : 1));
        (damage.DamageToPlayers, damage.DamageToTowers) = (kills * 4120, assists * 2275);

        var line = Scorelines[name] = new Attributes
        {
            ["team"] = isAlly ? "blue" : "red", ["win_team"] = "blue", ["place_in_team"] = (index % TeamSize) + 1,
            ["league/old_group_id"] = "league_hunter", ["league/new_group_id"] = "league_hunter",
            ["achievement/0/type"] = isAlly ? "win" : "participation", ["achievement/0/rating"] = rating - (2 * medals.Length),
            ["achievement/0/soft"] = 900, ["achievement/0/main_reward_currency"] = "soft",
        };
        for (var number = 1; number <= medals.Length; number++)
        {
            var (type, group) = (medals[number - 1], $"achievement/{number}/");
            (line[group + "type"], line[group + "rating"], line[group + "soft"]) = (type.ToString(), 2, 240);
            if (type.DataKey is { } key) line[group + key] = (int)(type == AchievementType.LeastDeath ? deaths : kills);
            if (type == AchievementType.Mvp) (line[group + "hard"], line[group + "gacha_key"]) = (12, 1);
        }
    }

    /// <summary>Its creatures: one whose next level can be paid, one too dear, one at the end of its rank, one fully grown.</summary>
    private PlayerSnapshot Snapshot(Attributes profile) => new(
        Experiments, new ProfileSnapshot(PlayerId, default, default, Now, CatalogVersion.Initial, Bundle(profile)),
        new InventorySnapshot(
            new ItemId(8),
            [
                Creature(1, "sprinter", 1, 60), Creature(2, "quillback", 8, 40), Creature(3, "emberjaw", 3), Creature(4, "stormcrest", 10),
                Item(5, "slot_4", LastPlace),
                Item(6, "slot_3", new() { ["tharn_id"] = 3, ["unlocked"] = true }),
                Item(7, "slot_2", new() { ["tharn_id"] = 2, ["unlocked"] = true }),
                Item(8, "slot_1", new() { ["tharn_id"] = 1, ["unlocked"] = true }),
            ],
            []),
        new WalletSnapshot([new(new CurrencyWithSource(CurrencySource.Free, TharnCurrency.Soft), 2000)]),
        new ScheduleSnapshot(
            [new(new TaskId(TharnRewardLimit.ResetRewardLimitTaskIdStr), ReadonlyBundle.Empty, Now, Now.AddMinutes(312), false)]),
        PushTokenStorageSnapshot.Empty, ProfileMigrationsSnapshot.Empty, default);
}
