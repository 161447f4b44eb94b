/*
 * Fills a TestCatalog with the smallest content that the game's rules can work with, which tests
 * then change to suit their case. AddTo is the entry: it writes settings and single records, then
 * the account levels and slots, and then calls the helpers for engagement content, equipment and
 * creatures. Records refer to each other by plain text ids, so a name changed in one place has to
 * be changed wherever it is mentioned. Other tests rely on numbers given here, such as the 200
 * soft of "level_reward" and the three account levels.
 */
namespace Tharn.Meta.Tests;

/// <summary>
/// Two creatures "alpha" (as "alpha_showcase" and "alpha_initial") and "beta" with 3 levels, an ability, a weapon, an armour, a perk,
/// details for each of their slots, and one of everything else that the rules can't do without.
/// </summary>
internal static class LeastContent
{
    public static void AddTo(TestCatalog catalog)
    {
        // Item comes in two forms: id, tags and attributes, or id, name, tags, prices and
        // attributes. The currencies include a shard named after each showcase or initial
        // creature. The bot preset names "alpha" at level 1, a record that AddTharn makes further
        // down.
        catalog
            .Set("gdpr_version", 1)
            .Set("squads/share_link", "https://example.com/squad/")
            .Set("ad/free_chest/placement", "free_chest")
            .Set("ad/view_limit", -1)
            .Set("auth_StartMode", 0)
            .Set("initial/tharn", "alpha_initial")
            .Set("player_initial_exp_per_battle", 0)
            .Set("currency/rate/hard_to_soft", 100.0)
            .Set("game_result_reward_soft", "300,100,50")
            .Currencies("soft", "hard", "gacha_key", "alpha_showcase_shard", "alpha_initial_shard", "beta_showcase_shard")
            .LootBox("regular_gift", ("soft", 100))
            .LootBox("level_reward", ("soft", 200))
            .Item("bullet_dmg", "dmg_type", ("category", "shot"))
            .Item("old_alpha", "alpha", "migration_THARN5316", [], ("old_level", 1), ("new_level", 1))
            .Item("old_perk", "migration_THARN6280", ("PerkType", "steady"), ("CurrencyAmount", 10), ("CurrencyType", "soft"))
            .Item("old_initial", "migration_THARN6790", ("old_tharn_id", "alpha_initial"), ("new_tharn_id", "alpha_showcase"))
            .Item("bronze", "league", ("rating", 0), ("ui_bonus_soft", 0), ("ui_bonus_hard", 0))
            .Item("beginners", "GearScoreGroup", ("GearScoreMin", 0.0))
            .Item("basin", "map", ("weight", 1))
            .Item("bots", "bot_preset", ("min_gear_score", 0.0), ("max_gear_score", 1e9),
                ("preset", "<preset><drop_team><slot number='1'><tharn id='alpha' level='1' weight='1'/></slot></drop_team></preset>"))
            .Item("behaviour_fallback", "bot_behaviour", ("patrol_weight", 1.0), ("capture_weight", 1.0), ("attack_weight", 1.0),
                ("orto_offset/initial", 0.0), ("orto_offset/decrease_time", 1.0), ("orto_offset/randomize_interval_min", 1.0),
                ("orto_offset/randomize_interval_max", 2.0), ("orto_offset/randomize_min", 0.0), ("orto_offset/randomize_max", 1.0));
        // Each level takes 100 experience of its own, so level 2 begins at 100 in total and level
        // 3 at 200.
        for (var level = 1; level <= 3; level++)
            catalog.Item($"account_{level}", "player_progression", ("level", level), ("exp", 100), ("reward", "level_reward"));

        // Each slot has a "Y" for every size, so both the "M" of alpha and the "L" of beta have
        // their mark in it.
        for (var slot = 1; slot <= 5; slot++)
            catalog.Item($"slot_{slot}", "slot", ("number", slot), ("price_spawn", 0), ("S", "Y"), ("M", "Y"), ("L", "Y"), ("XL", "Y"));

        EngagementContent.AddTo(catalog);
        AddEquipment(catalog);
        AddTharn(catalog, "alpha", 1, "M");
        AddTharn(catalog, "beta", 2, "L");
        // Shares the balance and the database id 1 with "alpha_showcase", so both stand for the
        // same creature. Its id must match the setting "initial/tharn" and the "old_tharn_id" of
        // the migration above.
        catalog.Item("alpha_initial", "Alpha", "tharn", [new Price(500, Currency.ValueOf("soft"))],
            ("balance", "alpha"), ("tharn_db_id", 1), ("level", 1));
    }

    /// <summary>A creature with its line of levels: 100 experience and 50 soft lead from 1 to 2, 70 soft from 2 to grade 2.</summary>
    public static void AddTharn(TestCatalog catalog, string name, int databaseId, string size)
    {
        // The name is the root of all ids: "alpha" gives "alpha_showcase", "alpha_base",
        // "alpha_as1" and so on. The database id also serves as the order in the showcase, so it
        // should differ between creatures.
        catalog
            .Item($"{name}_showcase", name, "tharn", [new Price(500, Currency.ValueOf("soft"))],
                ("balance", name), ("tharn_db_id", databaseId), ("level", 1), ("showcase_order", databaseId))
            .Item($"{name}_base", name, "", [],
                ("tharn_db_id", databaseId), ("weight", size), ("spawn/lives", 3), ("mm/gearscore", 0.5), ("ability", "ram"),
                ("weapons", "cannon"), ("default_weapon", "cannon"), ("armors", "plate"), ("perks", "steady"),
                ("parameters/max_health", 10000), ("parameters/speed", 10), ("parameters/damage_per_bullet", 100))
            .Item(
                $"{name}_as1", "ability_slot", ("number", 1), ("coming_soon", false), ("tharn", $"{name}_base"), ("default_ability", "ram"))
            .Item($"{name}_as2", "ability_slot", ("number", 2), ("coming_soon", true), ("tharn", $"{name}_base"));
        // Level 1 has a price that shrinks with experience, level 2 only a fixed one. Level 3 is
        // the last and gets no price, and it alone has grade 2.
        AddLevel(1, 1, ("exp", 100), ("upgrade/price", 50), ("upgrade/price_fixed", 0), ("upgrade/currency", "soft"));
        AddLevel(2, 1, ("upgrade/price", 0), ("upgrade/price_fixed", 70), ("upgrade/currency", "soft"));
        AddLevel(3, 2);
        foreach (var kind in new[] { "weapon", "armor" })
        {
            // Gives three details for each kind, six for a creature, with ids such as
            // "alpha_weapon_2". The db_id is the slot number, so it repeats across kinds and
            // creatures.
            for (var slot = 1; slot <= 3; slot++)
            {
                catalog.Item($"{name}_{kind}_{slot}", $"{name} {kind} {slot}", $"{kind}_detail", [new Price(100, Currency.ValueOf("soft"))],
                    ("db_id", slot), ("tharn", name), ("slot", slot), ("rarity", "Common"), ("ui/order", slot), ("default", true),
                    ("ui/power_mod", 0.05), ("perkmod/parameters/max_health", 0.1));
            }
        }

        // The function lowers the price by the share of experience already gathered: with a price
        // of 50, 100 experience needed and 40 gathered, 50 * (100 - 40) / 100 leaves 30. Power
        // grows with the level, to 100, 200 and 300, while the other stats stay the same.
        void AddLevel(int level, int grade, params (BundlePath, BundleValue)[] upgrade) => catalog.Item($"{name}_{level}", "tharn,balance",
        [
            ("grade", grade), ("stats/power", 100 * level), ("stats/HP", 10000), ("stats/FACTION_HP", 0), ("stats/DPS", 200),
            ("stats/FACTION_DMG", 0), ("stats/RANGE", 100), ("stats/SPEED", 10.0), ("stats/THARNABILITY_STAGE1_1", 0.0),
            ("stats/THARNABILITY_STAGE1_2", 0.0), ("stats/THARNABILITY_STAGE2_1", 0.0), ("stats/THARNABILITY_STAGE2_2", 0.0),
            ("upgrade/function", "price * (exp - curr_exp) / exp"), ("upgrade/experiment", "price_progression_01"), .. upgrade,
        ]);
    }

    /// <summary>
    /// Creatures name "ram" and "steady" without a suffix, while the records are "ram_base" and
    /// "steady_base" with one record per level beside them. "cannon" and "plate" are named in full.
    /// </summary>
    private static void AddEquipment(TestCatalog catalog)
    {
        catalog
            .Item("ram_base", "Ram", "ability", [], ("ability_db_id", 4), ("ui/rarity", "Base"), ("mm/gearscore", 0.2), ("ui/power", 10),
                ("ui/order", 1), ("ui/desc_stat_01", 0.0), ("ui/desc_stat_02", 0.0), ("ui/desc_stat_03", 0.0),
                ("abilityparameters/CooldownS", 15))
            .Item("cannon", "weapon", ("ui/order", 1), ("frame_db_id", 1))
            .Item("plate", "armor", ("armor_db_id", 1), ("ui/order", 1))
            .Item("steady_base", "perk", ("perk_db_id", 1), ("ui/order", 1))
            .Item("steady_1", "");
        // These carry neither tags nor attributes; ids for levels 1 to 3 are all they add.
        for (var level = 1; level <= 3; level++) catalog.Item($"ram_{level}", "");
    }
}
