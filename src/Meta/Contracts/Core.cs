// The shapes that the features share. Whoever builds a type for real deletes its shape here; the folder is empty when the model is whole.
#pragma warning disable CS9113, CS0067, IDE0060

namespace Tharn.Meta;

/// <summary>The parsed game catalog: every feature reads its piece of it.</summary>
public interface ITharnCatalog
{
    ICatalog Raw { get; }
    CurrencySettings Currency { get; }
    TharnBlueprintCollection Tharns { get; }
    Option<BattleChestDescription> BattleChest { get; }
    TutorialConfig Tutorial { get; }
    PromoVideoConfig PromoVideo { get; }
    GearScoreGroups GearScoreGroups { get; }
    GearScoreConfig GearScore { get; }
    WinRateConfig WinRate { get; }
    IReadOnlyList<DropTeamSlotDescription> SlotDescriptions { get; }
    Option<DropTeamSlotDescription> FindSlotDescription(ItemUnion slot);
    Option<DropTeamSlotDescription> FindSlotDescription(int number);
    IReadOnlyCollection<JokerDescription> Jokers { get; }
    IReadOnlyList<PlayerNameValidator.Range> ValidPlayerNameCharRanges { get; }
    Option<PlayerProgression> PlayerProgression { get; }
    RewardLimitConfig RewardLimitConfig { get; }
    MarketingAnalyticsConfig MarketingAnalyticsConfig { get; }
    TharnBlueprint GetTharnBlueprint(ItemBlueprintId id);
    Option<TharnBlueprint> FindTharnBlueprint(ItemBlueprintId id);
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
    Option<TharnExpVideoAdSettings> TharnExpVideoAdSettings { get; }
    Option<CinemaVideoAdSettings> CinemaVideoAdSettings { get; }
    OfferVideoAdSettings OfferVideoAdSettings { get; }
    LeaguesConfig Leagues { get; }
    PushNotificationSettings PushNotificationSettings { get; }
    GachaConfig GachaConfig { get; }
    ShardsCollection Shards { get; }
    PremiumConfig PremiumConfig { get; }
    BattlepassConfig BattlepassConfig { get; }
    QuestConfig QuestConfig { get; }
    DamageTypeCollection DamageTypes { get; }
    RandomShopSchedule RandomShopSchedule { get; }
}
