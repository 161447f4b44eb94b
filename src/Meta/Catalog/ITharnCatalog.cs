namespace Tharn.Meta;

/// <summary>The game's design data, parsed: every feature reads its piece of it. Nobody changes what it returns.</summary>
public interface ITharnCatalog
{
    /// <summary>The catalog as it was written, for what only a match or a migration reads.</summary>
    ICatalog Raw { get; }

    TharnBlueprintCollection Tharns { get; }

    IReadOnlyList<Map> Maps { get; }

    Option<BattleChestDescription> BattleChest { get; }

    TutorialConfig Tutorial { get; }

    /// <summary>How often a player's last visit is noted.</summary>
    TimeSpan LoginRefreshPeriod { get; }

    CurrencySettings Currency { get; }

    PromoVideoConfig PromoVideo { get; }

    IReadOnlyList<DropTeamSlotDescription> SlotDescriptions { get; }

    GearScoreConfig GearScore { get; }

    GearScoreGroups GearScoreGroups { get; }

    WinRateConfig WinRate { get; }

    NotifySettings NotifySettings { get; }

    Option<DropTeamSlotDescription> FindSlotDescription(ItemUnion slotItem);

    Option<DropTeamSlotDescription> FindSlotDescription(int slotNumber);

    Option<TharnBlueprint> FindTharnBlueprint(ItemBlueprintId id);

    TharnBlueprint GetTharnBlueprint(ItemBlueprintId id);

    IReadOnlyCollection<ProductBlueprint> Products { get; }

    IReadOnlyCollection<OfferBlueprint> Offers { get; }

    VideoAdGlobalSettings VideoAdGlobalSettings { get; }

    RegularGiftSettings RegularGiftSettings { get; }

    BattleResultVideoAdSettings BattleResultVideoAdSettings { get; }

    PerkDescriptionCollection Perks { get; }

    WeaponDescriptionCollection Weapons { get; }

    DetailsCollection<WeaponDetailBlueprint> WeaponDetails { get; }

    DetailsCollection<ArmorDetailBlueprint> ArmorDetails { get; }

    ArmorBlueprintCollection Armors { get; }

    AbilityDescriptionCollection Abilities { get; }

    AbilitySlotDescriptionCollection AbilitySlots { get; }

    IReadOnlyCollection<JokerDescription> Jokers { get; }

    IReadOnlyList<PlayerNameValidator.Range> ValidPlayerNameCharRanges { get; }

    Option<TharnExpVideoAdSettings> TharnExpVideoAdSettings { get; }

    Option<CinemaVideoAdSettings> CinemaVideoAdSettings { get; }

    OfferVideoAdSettings OfferVideoAdSettings { get; }

    LeaguesConfig Leagues { get; }

    Option<PlayerProgression> PlayerProgression { get; }

    PushNotificationSettings PushNotificationSettings { get; }

    GachaConfig GachaConfig { get; }

    ShardsCollection Shards { get; }

    PremiumConfig PremiumConfig { get; }

    /// <summary>Whether a player's league chooses his opponents and the rules of his matches, in place of his gear score.</summary>
    bool UseLeagueBasedSettings { get; }

    MatchingConfig MatchingConfig(GearScore gearScore, LeagueRating leagueRating);

    BattlepassConfig BattlepassConfig { get; }

    QuestConfig QuestConfig { get; }

    SquadConfig SquadConfig { get; }

    RewardLimitConfig RewardLimitConfig { get; }

    DamageTypeCollection DamageTypes { get; }

    RandomShopSchedule RandomShopSchedule { get; }

    MarketingAnalyticsConfig MarketingAnalyticsConfig { get; }
}
