using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

/// <summary>What the least content lacks to make a creature room interesting.</summary>
internal static class CreatureRoomContent
{
    /// <summary>
    /// A second alpha to buy, a second barrel for it, an ability that asks for its second level, and a second, open slot for it.
    /// </summary>
    public static TestCatalog Create()
    {
        var catalog = new TestCatalog()
            .Item("alpha_as2", "ability_slot", ("number", 2), ("coming_soon", false), ("tharn", "alpha_base"), ("required_tharn_level", 2))
            .Item("roar_base", "Roar", "ability", [], ("ability_db_id", 5), ("ui/rarity", "Rare"), ("mm/gearscore", 0.2), ("ui/power", 20),
                ("ui/order", 2), ("ui/desc_stat_01", 3.0), ("ui/desc_stat_02", 0.0), ("ui/desc_stat_03", 0.0), ("ui/stat_param_02", 4.5),
                ("unlock_shards_amount", 30), ("abilityparameters/CooldownS", 15))
            .With("alpha_base", ("ability", "ram,roar"))
            .With("alpha_showcase", ("max_count", 2))
            .With("beta_showcase", ("shard_amount", 40), ("required_player_level", 2));
        catalog.Item("long_barrel", "Long barrel", "weapon_detail", [new Price(150, Currency.ValueOf("soft"))], ("db_id", 11),
            ("tharn", "beta,alpha"), ("slot", 1), ("rarity", "Rare"), ("ui/order", 7), ("ui/power_mod", 0.355),
            ("required_tharn_level", 2), ("ui/hp_mod", 0.1), ("ui/speed_mod", 0.05));
        for (var level = 1; level <= 3; level++) catalog.Item($"roar_{level}", "");
        return catalog;
    }
}
