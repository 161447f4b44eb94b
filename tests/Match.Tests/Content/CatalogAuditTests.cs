using Engine;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Persistence.Sql;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Net;

namespace Tharn.Tests.ContentFiles;

/// <summary>The files of content/catalog, read as a backend's operator would check them.</summary>
public sealed class CatalogAuditTests
{
    /// <summary>What somebody writes by mistake, where, and the place that the check then names.</summary>
    private static readonly (string File, string Right, string Wrong, string Place)[] Mistakes =
    [
        ("players", "\"gdpr_version\": 1", "\"gdpr_version\": \"one\"", "Settings: gdpr_version"),
        ("players", "\"squads/max_members\": 5", "\"squads/max_members\": \"many\"", "Settings: squads/max_members"),
        ("players", "\"squads/client_update_timeout\": \"2s\"", "\"squads/client_update_timeout\": \"10 sec\"",
            "Settings: squads/client_update_timeout"),
        ("players", "\"login_refresh_period_sec\": 86400", "\"login_refresh_period_sec\": \"daily\"", "Settings: login_refresh_period_sec"),
        ("players", "{ \"exp\": 100, \"reward\": \"account_level_1\" }", "{ \"exp\": -1, \"reward\": \"account_level_1\" }",
            "player_progression_1: exp"),
        ("tharns", "\"tharn_db_id\": 1,", "\"tharn_db_id\": \"one\",", "sprinter_showcase: tharn_db_id"),
        ("tharns", "\"shard_rarity\": \"Epic\"", "\"shard_rarity\": \"Epik\"", "stormcrest_showcase: shard_rarity"),
        ("tharns", "\"stats/DPS\": 1120", "\"stats/DPS\": \"much\"", "sprinter_1: stats/dps"),
        ("abilities", "\"mm/gearscore\": 0.1", "\"mm/gearscore\": \"low\"", "bite_base: mm/gearscore"),
        ("abilities", "\"ui/rarity\": \"Rare\"", "\"ui/rarity\": \"Rear\"", "bite_base: ui/rarity"),
        ("abilities", "\"ui/power\": 50", "\"ui/power\": 0", "bite_base: ui/power"),
        ("equipment", "\"frame_db_id\": 5", "\"frame_db_id\": \"five\"", "weapon_horned: frame_db_id"),
        ("equipment", "\"db_id\": 2,\n          \"slot\": 1", "\"db_id\": 2,\n          \"slot\": 7", "barrel_short: slot"),
        ("equipment", "\"rarity\": \"Epic\"", "\"rarity\": \"Epick\"", "barrel_master: rarity"),
        ("equipment", "\"price\": \"3000 soft\"", "\"price\": \"3000 sotf\"", "barrel_rifled: price"),
        ("equipment", "\"price\": \"700 soft\"", "\"Price\": \"-700 soft\"", "barrel_short: price"),
        ("equipment", "\"perk_db_id\": 1", "\"perk_db_id\": true", "steady_base: perk_db_id"),
        ("leagues", "\"GearScoreMin\": 3.0", "\"GearScoreMin\": \"low\"", "gear_2: GearScoreMin"),
        ("leagues", "\"rating\": 500", "\"rating\": \"high\"", "league_runner: rating"),
        ("leagues", "\"league/rating_max\": 9999", "\"league/rating_max\": -1", "league/rating_max"),
        ("bots", "\"patrol_weight\": 2.0", "\"patrol_weight\": \"often\"", "behaviour_calm: patrol_weight"),
        ("chests", "\"LootboxID\": \"battle_chest_1\"", "\"LootboxID\": \"battle_chest_9\"", "battlechest_1: LootboxID"),
        ("chests", "\"BattlesCount\": 2", "\"BattlesCount\": 0", "battlechest_2: BattlesCount"),
        ("chests", "[\"100-200 soft by 50\"]", "[\"200-100 soft by 50\"]", "battle_chest_1: soft"),
        ("chests", "\"100-300 soft by 50\"", "\"100-300 soft by 30\"", "battle_chest_3: soft"),
        ("chests", "\"1 gacha_key\"", "\"1 gatcha_key\"", "battle_chest_3: gatcha_key"),
        ("chests", "\"like\": \"battle_chest_1\"", "\"Like\": \"battle_chest\"", "battle_chest_3: like"),
        ("chests", "\"ad/free_chest/placement\": \"free_chest\"", "\"ad/free_chest/placement\": 7", "ad/free_chest/placement"),
        ("quests", "\"Counter\": \"Q.BattlesCounter\"", "\"Counter\": \"Q.BatlesCounter\"", "first_battle"),
        ("quests", "\"Content\": \"reward_first_tower\"", "\"Content\": \"reward_first_towel\"", "first_tower"),
        ("quests", "\"QuestLimit\": 3", "\"QuestLimit\": \"three\"", "quests_daily: questlimit"),
        ("season", "\"season_number\": 1", "\"season_number\": \"first\"", "season_1: season_number"),
        ("season", "{ \"points\": 40,", "{ \"points\": 0,", "season_level_1: points"),
        ("store", "\"gacha/market/reset_time\": \"1d\"", "\"gacha/market/reset_time\": \"daily\"", "Settings: gacha/market/reset_time"),
        ("store", "\"amount\": 100,", "\"amount\": \"100\",", "amber_100: amount"),
        ("store", "\"duration\": \"30d\"", "\"duration\": \"a month\"", "premium_30: duration"),
        ("store", "\"CompensationHard\": 400", "\"CompensationHard\": -400", "offer_welcome"),
        ("store", "P.GamesCount >= 30", "P.GameCount >= 30", "offer_stormcrest"),
        ("store", "\"lootboxid\": \"market_regular\"", "\"lootboxid\": \"market_regal\"", "market_find"),
        ("store", "\"GeneratePeriod\": \"1d\"", "\"GeneratePeriod\": \"0d\"", "daily_shop: GeneratePeriod"),
        ("migrations", "\"new_level\": 1", "\"new_level\": 99", "migration_creature: new_level"),
        ("store", "\"SKU\": \"keys_6\"", "\"SKU\": \"Amber_100\"", "keys_6: SKU"),
        ("store", "\"SKU\": \"keys_15\", \"currency\": \"gacha_key\"", "\"SKU\": \"keys_15\", \"currency\": \"gatcha_key\"",
            "keys_15: currency"),
        ("store", "league_hatchling,league_runner", "league_hatchling,league_ruiner", "daily_shop_small: AvailableForLeague"),
        ("tharns", "\"initial/name\": \"Player\",", "\"initial/name\": \"Player\", \"obsolete_version_android/7\": 8,",
            "Settings: obsolete_version_android/7"),
        ("tharns", "\"horned_showcase\": {", "\"horned_sale\": { \"balance\": \"horned\", \"tharn_db_id\": 5, \"showcase_order\": 9 },\n"
            + "        \"horned_showcase\": {", "horned_showcase: showcase_order"),
        ("tharns", "\"tharn\": \"emberjaw_base\", \"default_ability\": \"bite\" },\n        \"emberjaw_ability_2\": "
            + "{ \"name\": \"2\", \"number\": 2, \"tharn\": \"emberjaw_base\"",
            "\"tharn\": \"nobody_base\" },\n        \"emberjaw_ability_2\": { \"name\": \"2\", \"number\": 2, \"tharn\": \"nobody_base\"",
            "emberjaw_showcase: balance"),
        ("abilities", "\"ability_db_id\": 2,", "\"ability_db_id\": 1,", "tail_sweep_base: ability_db_id"),
        ("equipment", "\"frame_db_id\": 2 ", "\"frame_db_id\": 10 ", "weapon_quillback: frame_db_id"),
        ("leagues", "\"max_achievements\": 6,", "\"max_achievements\": 6, \"reward_limit/soft_limit\": 900,",
            "Settings: reward_limit/soft_limit"),
        ("leagues", "\"mm/drop_team_k\": 1.0,", "\"mm/drop_team_k\": 1.0, \"mm/min_team_size\": 2,", "league_hatchling: mm/min_team_size"),
        ("leagues", "\"copper_achievement_weight\": 1,", "\"copper_achievement_weight\": 1, \"reward_soft_game_result\": \"9999,0,0\",",
            "Settings: reward_soft_game_result"),
        ("leagues", "\"player_exp_win\": 150", "\"player_exp_win\": -1", "Settings: player_exp_win"),
        ("migrations", "\"old_tharn_id\": \"sprinter_initial\"", "\"old_tharn_id\": \"sprinter\"", "migration_twin: old_tharn_id"),
        ("leagues", "\"gold_achievement_weight\": 9", "\"gold_achievement_weight\": \"nine\"", "Settings: gold_achievement_weight"),
        ("leagues", "\"required_games_count\": 1", "\"required_games_count\": \"one\"", "ravine: required_games_count"),
        ("chests", "\"regular_gift/delay\": \"20h\"", "\"regular_gift/delay\": 20", "Settings: regular_gift/delay"),
        ("tharns", "\"upgrade/price_fixed\": 900", "\"upgrade/price_fixed\": -1", "sprinter_3: upgrade/price_fixed"),
        ("season", "\"4.99 USD\"", "\"4.99USD\"", "season_1: DollarPrice"),
        ("store", "\"SKU\": \"amber_2300\",", "", "amber_2300: SKU"),
        ("store", "\"5 sprinter_shard\", \"PriceCurrency\": \"soft\"", "\"5 sprinter_shard\", \"PriceCurrency\": \"\"", "PriceCurrency"),
        ("tharns", "\"range\": 55", "\"range\": \"far\"", "sprinter_base: parameters/range"),
        ("tharns", "\"bullet_speed_min_limit\": 40", "\"bullet_speed_min_limit\": 400", "parameters/bullet_speed_min_limit"),
        ("tharns", "\"bullets_per_shot\": 1", "\"bullets_per_shot\": 1.5", "sprinter_base: parameters/bullets_per_shot"),
        ("abilities", "\"VeloBiteRadius\": 4", "\"VeloBiteRadius\": \"4 m\"", "bite_base: abilityparameters/VeloBiteRadius"),
        ("equipment", "\"perkmod/parameters/range\": 0.03", "\"perkmod/parameters/range\": 30", "barrel_long: perkmod/parameters/range"),
        ("settings", "\"tokens/max_step\": 5", "\"tokens/max_step\": 0", "Settings: tokens/max_step"),
        ("settings", "\"550, 650,", "\"550, -650,", "Settings: tokens_OnGameJoin_Values"),
        ("store", "league_hunter,league_warden,league_ancient", "league_hunter,league_warden", "daily_shop: LootBoxTag"),
    ];

    private static readonly Lazy<WidthCheck> Widths = new(() =>
    {
        var content = new GameContent(new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly), FolderSource.FindAbove("content"))
        {
            HasPictures = false,
        });
        return new WidthCheck(content.TharnDb, content.GamePlaySettings);
    });

    /// <summary>What is parsed of a catalog is kept by it.</summary>
    private static int _version = 1000;

    /// <summary>Otherwise an older one would look new whenever its backend starts, and take the newer one's place.</summary>
    [Fact]
    public void ACatalogThatWasPublishedIsNothingNew()
    {
        using var folder = new TemporaryFolder();
        using var storage = new SqlStorage(folder["game.db"]);
        var parts = Load([]).Compile().Parts;
        storage.Catalog.Publish(parts);
        Assert.Empty(storage.Catalog.Prepare(parts).Changes.Select(part => part.Id));
    }

    [Fact]
    public void TheGameSCatalogHasNoMistakes() => Assert.Equal("", Audit([]));

    [Fact]
    public void WhatAMatchReadsIsNoMistake() =>
        Assert.Equal("", Audit([("settings", "\"0, 10, 20, 30, 40, 50\"", "\"5, 10,,15\"", "")]));

    [Fact]
    public void AFileThatIsListedTwiceCountsOnce()
    {
        var catalog = Load([]);
        catalog.Parts = [.. catalog.Parts, catalog.Parts[0]];
        Assert.Empty(CatalogAudit.Run(catalog));
    }

    [Fact]
    public void ManyMistakesAreAllFoundAtOnceEachWithItsPlace()
    {
        var report = Audit(Mistakes);
        var lines = report.Split(Environment.NewLine);
        var missing = Mistakes.Where(mistake => !lines.Any(line =>
            line.StartsWith($"catalog_{mistake.File}.asset(", StringComparison.Ordinal)
            && line.Contains(mistake.Place, StringComparison.OrdinalIgnoreCase)));
        Assert.True(!missing.Any(),
            $"Not found:{Environment.NewLine}{string.Join(Environment.NewLine, missing)}{Environment.NewLine}in:{Environment.NewLine}{report}");
    }

    /// <summary>Each piece alone is as it should be, or is read last.</summary>
    [Theory]
    [InlineData("leagues", "\"mm/max_distance_soft\": 2.0", "\"mm/max_distance_soft\": \"near\"",
        "): league_hatchling: mm/max_distance_soft: Can't convert 'String' to 'Double'")]
    [InlineData("bots", "\"min_league_rating\": 500", "\"min_league_rating\": \"low\"",
        "): bots_runner: min_league_rating: Can't convert 'String' to 'Int32'")]
    [InlineData("players", "\"number\": 4", "\"number\": 44", "): slot_4: number: it is not that of slot_4")]
    [InlineData("players", "\"XL\": \"Y\"", "\"XL\": \"N\"", "): bots_ancient: preset: slot 5 doesn't take")]
    [InlineData("tharns", "\"fenwalker_shard\"", "7", "): fenwalker_showcase: shard_currency: Can't convert 'Int64' to 'String'")]
    [InlineData("tharns", "\"ripsaw_base\", \"default_ability\": \"", "\"ripsaw_base\", \"default_ability\": \"un",
        "ripsaw_ability_1: default_ability: warning: ripsaw doesn't know \"uncharge\"")]
    [InlineData("store", "\"premium/gacha_key_bonus_size\": 1.0", "\"premium/gacha_key_bonus_size\": 3.0",
        "Settings: premium/gacha_key_bonus_size: warning: players are promised 3 keys, and battle_chest_premium holds 1")]
    [InlineData("tharns", "\"max_health\": 3700", "\"max_health\": 0",
        "sprinter_base: parameters/max_health: a match takes a number from 1 to 1000000, not 0")]
    [InlineData("tharns", "\"max_health\": 3700", "\"max_healht\": 3700", "): sprinter_base: parameters/max_health: is missing")]
    [InlineData("season", "\"4.99 USD\"", "\"$4.99\"", "season_1: dollarprice: who pays too late gets")]
    [InlineData("season", "\"4.99 USD\"", "\"4,99 USD\"", "season_1: dollarprice: who pays too late gets")]
    [InlineData("season", "\"DollarPrice\": \"4.99 USD\", ", "", "season_1: dollarprice: who pays too late gets")]
    [InlineData("bots", "<ability id='haste'", "<ability id='hasty'", "): bots_runner: Preset.Tharn(id=sprinter).Ability")]
    [InlineData("bots", "\"bot_preset\":", "\"bots\":", "bot_preset: there is none: no match")]
    [InlineData("chests", "\"LootBoxes\": {", "\"LootBoxes\": { \"Account_Level_1\": \"100 soft\",",
        "): Account_Level_1: this id is taken by \"account_level_1\" in catalog_players.asset")]
    [InlineData("chests", "\"LootBoxes\": {", "\"Currencies\": { \"soft\": { \"Initial\": 1 } }, \"LootBoxes\": {",
        "catalog_chests.asset: soft: this id is taken by \"soft\" in catalog_currencies.asset")]
    public void PiecesThatDisagreeAreNamed(string file, string right, string wrong, string told) =>
        Assert.Contains(told, Audit([(file, right, wrong, "")]));

    /// <summary>Players live with all of it, so nobody's backend waits until it is mended.</summary>
    [Theory]
    [InlineData("store", "\"league_hunter,league_warden,league_ancient\"", "\"\"", "daily_shop: lootboxtag: warning: players of league_ancient")]
    [InlineData("store", "\"1.99 USD\"", "\"$1.99\"", "premium_7: dollarprice: warning")]
    [InlineData("store", "\"1.99 USD\"", "\"1.99\"", "premium_7: dollarprice: warning")]
    [InlineData("store", "\"1.99 USD\"", "\"1,99 USD\"", "premium_7: dollarprice: warning")]
    [InlineData("season", "\"sku\": \"season_1\",", "\"sku\": \"season_1\", \"DollarPrice\": \"$4.99\",", "season_1: dollarprice: warning")]
    [InlineData("settings", "\"tokens_KillStreakRewards\": \"", "\"tokens_KillStreakRewards\": \"5, ten,", "tokens_killstreakrewards: warning")]
    [InlineData("tharns", "\"cooldown\": 1.5", "\"cooldown\": \"1,5\"", "parameters/cooldown: warning: a match reads numbers here")]
    [InlineData("quests", "\"TargetCounterValue\": 1", "\"TargetCounterValue\": -1", "first_battle: TargetCounterValue: warning")]
    [InlineData("quests", "Q.MedalCounter('top_assists')\"", "Q.MedalCounter('Top_assists')\"",
        "counter: warning: there is no medal \"Top_assists\"")]
    [InlineData("chests", "\"joker_epic\": \"1 gacha_key\"", "\"joker_epic\": \"1 barrel_short\"", "barrel_short: warning: players who find it")]
    [InlineData("tharns", "\"horned_showcase\": {",
        "\"horned_calf\": { \"balance\": \"horned\", \"tharn_db_id\": 5, \"shard_amount\": 1 }, \"horned_showcase\": {",
        "horned_calf: shard_currency: warning: there is no currency")]
    public void WhatIsOnlyOddIsAWarning(string file, string right, string wrong, string told)
    {
        var problems = CatalogAudit.Run(Load([(file, right, wrong, "")]));
        Assert.Contains(problems, problem => $"{problem}".Contains(told));
        Assert.All(problems, problem => Assert.True(problem.IsWarning, $"{problem}"));
    }

    /// <summary>A backend with such a catalog would let nobody in.</summary>
    [Theory]
    [InlineData("player_initial_exp_per_battle")]
    [InlineData("Gacha/Market/Placement")]
    [InlineData("mm/bot_only_matches", false)]
    public void OnlyWhatClientsCanDoWithoutMayBeHidden(string setting, bool isNeeded = true)
    {
        var hidden = Load([("players", "\"Settings\":", $"\"HiddenSettings\": [\"{setting}\"], \"Settings\":", "")]);
        var problems = CatalogAudit.Run(hidden, hidden.ToCatalog());
        Assert.Equal(isNeeded ? 1 : 0, problems.Count);
        Assert.All(problems, problem => Assert.Contains($"{setting.ToLowerInvariant()}: clients can't do without", $"{problem}"));
    }

    /// <summary>They would see what the last bits say.</summary>
    [Theory]
    [InlineData("settings", "\"match_MaxScore\": 60000", "\"match_MaxScore\": 150000", "): Settings: match_maxscore", "131071")]
    [InlineData("settings", "PerPointCapture\": 4000", "PerPointCapture\": 8000", "conquest_score_teamscoreperpointcapture", "6553")]
    [InlineData("settings", "stop_match_delay\": 20", "stop_match_delay\": 60", "stop_match_delay", "51")]
    [InlineData("settings", "CombatDurationS\": 600", "CombatDurationS\": 3300", "match_maxcombatdurations", "3251")]
    [InlineData("settings", "CapturePointTimeS\": 3", "CapturePointTimeS\": 0.01", "gameplay_capturepointtimes", "0.0310")]
    [InlineData("settings", "\"550, 650, 800, 950, 1200\"", "\"550, 650, 800, 950, 5000\"", "tokens_ongamejoin_values", "550, 650, 800, 950, 4095")]
    [InlineData("leagues", "\"mm/drop_team_k\": 1.0,", "\"mm/drop_team_k\": 1.0, \"match_MaxScore\": 150000,",
        "league_hatchling: match_maxscore", "131071")]
    [InlineData("tharns", "\"max_health\": 3700", "\"max_health\": 900000", "sprinter_base: parameters/max_health", "838860")]
    [InlineData("abilities", "\"VeloBiteRadius\": 4", "\"VeloBiteRadius\": 400", "bite_base: abilityparameters/velobiteradius", "127")]
    [InlineData("equipment", "\"perkmod/parameters/range\": 0.03", "\"perkmod/parameters/bullet_lifetime\": 9.0",
        "perkmod/parameters/bullet_lifetime", "")]
    public void NumbersThatPlayersCantBeToldAreNamed(string file, string right, string wrong, string place, string nearest)
    {
        var problems = Widths.Value.Run(Load([(file, right, wrong, "")])).ToList();
        Assert.Contains(problems, problem => $"{problem}".Contains(place) && $"{problem}".EndsWith(nearest) && !problem.IsWarning);
        Assert.All(Widths.Value.Run(Load([(file, right, wrong, "")]), Publish([(file, right, wrong, "")])), problem => Assert.True(problem.IsWarning));
    }

    [Theory]
    [InlineData("\"match_MaxScore\": 60000", "\"match_MaxScore\": 131071")]
    [InlineData("CapturePointTimeS\": 3", "CapturePointTimeS\": 0")]
    [InlineData("PreCombatDurationS\": 5", "PreCombatDurationS\": 3000")]
    public void WhatAMatchCanPlayIsNoMistake(string right, string wrong) =>
        Assert.Empty(Widths.Value.Run(Load([("settings", right, wrong, "")])));

    /// <summary>In place of a misspelt number a match takes one of its own.</summary>
    [Theory]
    [InlineData("tharns", "\"damage_per_bullet\": 112", "\"damage_per_bulet\": 112", "sprinter_base", "\"parameters/damage_per_bullet\"?")]
    [InlineData("tharns", "\"parameters/max_health\": 3737", "\"parameters/max_healht\": 3737", "sprinter_2", "\"parameters/max_health\"?")]
    [InlineData("abilities", "\"VeloBiteRadius\": 4", "\"VeloBitRadius\": 4", "bite_base", "\"abilityparameters/velobiteradius\"?")]
    public void ANumberThatNoMatchReadsIsAWarning(string file, string right, string wrong, string item, string meant)
    {
        var warning = Assert.Single(Widths.Value.Run(Load([(file, right, wrong, "")])));
        Assert.True(warning.IsWarning && warning.Line > 0 && warning.Message.EndsWith(meant), $"{warning}");
        Assert.Equal(item, warning.Object);
    }

    /// <summary>All creatures may share what only some weapons need, and who gets another weapon may keep the old one's numbers.</summary>
    [Theory]
    [InlineData("\"LowLifeHealth\": 30", "\"LowLifeHealth\": 30, \"acc_max\": 50")]
    [InlineData("\"damage_per_bullet\": 112", "\"damage_per_bullet\": 112, \"bounce_radius\": 12")]
    public void ANumberThatOnlySomeCreaturesNeedIsNoMistake(string right, string wrong) =>
        Assert.Empty(Widths.Value.Run(Load([("tharns", right, wrong, "")])));

    [Fact]
    public void ACardTellsWhatAMatchTakes()
    {
        var catalog = TharnCatalog.Create(Load(
        [
            ("tharns", "\"max_health\": 3700", "\"max_health\": 9900", ""),
            ("tharns", "\"speed\": 13", "\"speed\": 8.075", ""),
            ("tharns", "\"weight\": \"S\",", "\"weight\": \"S\", \"stats/RANGE\": 60,", ""),
            ("abilities", "\"CooldownS\": 12", "\"CooldownS\": 9", ""),
        ]).ToCatalog());
        var sprinter = catalog.Tharns.First(tharn => tharn.BalancePrefix.Value == "sprinter");
        var card = sprinter[1].TharnStats;
        Assert.Equal((9900, 8.1, 60), (card.HP, card.Speed, card.Range));
        Assert.Equal((3737, 9), (sprinter[2].TharnStats.HP, sprinter.Abilities.First(ability => ability.Type.Value == "bite").UiDescStat1));
    }

    /// <summary>A later version may know more mistakes. Those that players live with keep no backend from starting.</summary>
    [Fact]
    public void WhatWasPublishedIsNoMistakeAnyMore()
    {
        (string, string, string, string) old = ("settings", "\"tokens/max_step\": 5", "\"tokens/max_step\": 9", "");
        (string, string, string, string) added = ("tharns", "\"max_health\": 3700", "\"max_health\": 0", "");
        Assert.Equal([false], CatalogAudit.Run(Load([old])).Select(problem => problem.IsWarning));
        Assert.Equal([true], CatalogAudit.Run(Load([old]), Publish([old])).Select(problem => problem.IsWarning));
        Assert.Contains(CatalogAudit.Run(Load([old, added]), Publish([old])), problem => !problem.IsWarning);
    }

    /// <summary>What an operator is told before players lose it.</summary>
    [Theory]
    [InlineData("players", "\"exp\": 100, \"reward\": \"account_level_1\"", "\"exp\": 10, \"reward\": \"account_level_1\"",
        "player_progression: level 1 asks for 10 in place of 100 (exp)")]
    [InlineData("season", "{ \"points\": 40,", "{ \"points\": 4,", "season_level: level 1 asks for 4 in place of 40 (points)")]
    [InlineData("tharns", "\"upgrade/price_fixed\": 900", "\"upgrade/price_fixed\": 90", "asks for 90 in place of 900 (upgrade/price_fixed)")]
    [InlineData("leagues", "\"league/rating_max\": 9999", "\"league/rating_max\": 999", "may have a rating of 9999, and would keep 999")]
    [InlineData("players", "\"player_progression\": {", "\"player_progression_of_old\": {", "may have level 100, and it ends at 0")]
    public void WhatPlayersWouldLoseIsNamed(string file, string right, string wrong, string told)
    {
        var published = Publish([]);
        Assert.Empty(CatalogAudit.FindLosses(Load([]), published));
        Assert.Contains(told, string.Join(Environment.NewLine, CatalogAudit.FindLosses(Load([(file, right, wrong, "")]), published)));
    }

    [Fact]
    public void ABuiltCatalogReadsBackAndOnlyChangesAreWritten()
    {
        var parts = Load([]).Compile().Parts;
        using var folder = new TemporaryFolder();
        Assert.Equal((parts.Count, 0), (CatalogFiles.Write(parts, folder.Path), CatalogFiles.Write(parts, folder.Path)));
        var read = CatalogFiles.Read(folder.Path);
        Assert.Equal(parts.Keys.Order(Comparer<CatalogPartId>.Create((a, b) => string.CompareOrdinal(a.Value, b.Value))), read.Keys);
        var catalog = Catalog.FromParts(read.Select(part =>
            new CatalogPart(part.Key, CatalogVersion.ValueOf(77), part.Value, deleted: false)));
        Assert.Equal(TharnCatalog.Create(Publish([])).Tharns.Count(), TharnCatalog.Create(catalog).Tharns.Count());
    }

    private static string Audit(IEnumerable<(string File, string Right, string Wrong, string Place)> mistakes) =>
        string.Join(Environment.NewLine, CatalogAudit.Run(Load(mistakes)));

    private static Catalog Publish(IEnumerable<(string File, string Right, string Wrong, string Place)> mistakes)
    {
        var version = CatalogVersion.ValueOf(Interlocked.Increment(ref _version));
        return Catalog.FromParts(
            Load(mistakes).Compile().Parts.Select(part => new CatalogPart(part.Key, version, part.Value, deleted: false)));
    }

    private static AuthoredCatalog Load(IEnumerable<(string File, string Right, string Wrong, string Place)> mistakes)
    {
        var files = new TextSource();
        var wrong = mistakes.ToLookup(mistake => $"catalog_{mistake.File}.asset");
        foreach (var path in Directory.EnumerateFiles(Path.Combine(FolderSource.FindAbove("content").Folder, "catalog")))
        {
            var text = File.ReadAllText(path);
            foreach (var mistake in wrong[Path.GetFileName(path)])
            {
                var at = text.IndexOf(mistake.Right, StringComparison.Ordinal);
                Assert.True(at >= 0, $"{path} has no {mistake.Right}");
                text = text[..at] + mistake.Wrong + text[(at + mistake.Right.Length)..];
            }

            files[Path.GetFileName(path)] = text;
        }

        return new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly), files).Load<AuthoredCatalog>("catalog.asset");
    }
}
