/*
 * Holds a catalog as typed sections, each read and checked beforehand, and answers lookups that
 * span them. Create goes through CatalogCache and unwraps the result, while CreateWithValidation
 * parses afresh and hands back the errors; both end in TharnCatalogParser, which fills the
 * properties. They can be set only while the object is made. MatchingConfig and GetGameSettings
 * both pick a group by UseLeagueBasedSettings, so the rules and the settings of a match come from
 * the same kind of group.
 */
namespace Tharn.Meta;

/// <summary>The one implementation of <see cref="ITharnCatalog"/>. It is complete or isn't made at all.</summary>
public sealed class TharnCatalog : ITharnCatalog
{
    /// <summary>
    /// The parser takes a missing setting as false, so such a catalog goes by gear score.
    /// </summary>
    public static readonly BundlePath UseLeagueBasedSettingsAttr = "mm/use_league_based_settings";
    /// <summary>
    /// The parser counts the items with this tag to know how many slots to read, so tagging
    /// anything else with it would add a slot number.
    /// </summary>
    public static readonly Tag DropTeamSlotTag = TharnTags.Slot;

    /// <summary>
    /// The parser fills an instance by an object initializer. As the properties are required, a new
    /// one doesn't compile until the parser sets it.
    /// </summary>
    internal TharnCatalog()
    {
    }

    /// <summary>
    /// The catalog that everything else here was read from. GetGameSettings falls back to its
    /// settings, and PlayCheck finds items in it to point at.
    /// </summary>
    public required ICatalog Raw { get; init; }

    public required TharnBlueprintCollection Tharns { get; init; }

    public required IReadOnlyList<Map> Maps { get; init; }

    public required Option<BattleChestDescription> BattleChest { get; init; }

    public required TutorialConfig Tutorial { get; init; }

    public required CurrencySettings Currency { get; init; }

    public required PromoVideoConfig PromoVideo { get; init; }

    /// <summary>
    /// Read for the numbers from 1 up to the count of slot items. The parser accepts any count; it
    /// is PlayCheck that reports a team of other than 5.
    /// </summary>
    public required IReadOnlyList<DropTeamSlotDescription> SlotDescriptions { get; init; }

    public required GearScoreConfig GearScore { get; init; }

    /// <summary>
    /// May be empty without failing the parse. PlayCheck reports that only when matches go by gear
    /// score, as MatchingConfig needs a group then.
    /// </summary>
    public required GearScoreGroups GearScoreGroups { get; init; }

    public required WinRateConfig WinRate { get; init; }

    public required NotifySettings NotifySettings { get; init; }

    public required IReadOnlyCollection<ProductBlueprint> Products { get; init; }

    /// <summary>
    /// No two offers with a dollar price share a SKU, ignoring case; the parser refuses the section
    /// otherwise.
    /// </summary>
    public required IReadOnlyCollection<OfferBlueprint> Offers { get; init; }

    public required VideoAdGlobalSettings VideoAdGlobalSettings { get; init; }

    public required RegularGiftSettings RegularGiftSettings { get; init; }

    public required BattleResultVideoAdSettings BattleResultVideoAdSettings { get; init; }

    public required PerkDescriptionCollection Perks { get; init; }

    public required WeaponDescriptionCollection Weapons { get; init; }

    public required DetailsCollection<WeaponDetailBlueprint> WeaponDetails { get; init; }

    public required DetailsCollection<ArmorDetailBlueprint> ArmorDetails { get; init; }

    public required ArmorBlueprintCollection Armors { get; init; }

    public required AbilityDescriptionCollection Abilities { get; init; }

    public required AbilitySlotDescriptionCollection AbilitySlots { get; init; }

    public required IReadOnlyCollection<JokerDescription> Jokers { get; init; }

    public required IReadOnlyList<PlayerNameValidator.Range> ValidPlayerNameCharRanges { get; init; }

    public required Option<TharnExpVideoAdSettings> TharnExpVideoAdSettings { get; init; }

    public required Option<CinemaVideoAdSettings> CinemaVideoAdSettings { get; init; }

    public required OfferVideoAdSettings OfferVideoAdSettings { get; init; }

    public required LeaguesConfig Leagues { get; init; }

    public required Option<PlayerProgression> PlayerProgression { get; init; }

    public required PushNotificationSettings PushNotificationSettings { get; init; }

    public required GachaConfig GachaConfig { get; init; }

    public required ShardsCollection Shards { get; init; }

    public required PremiumConfig PremiumConfig { get; init; }

    /// <summary>
    /// When true, Leagues has at least one group: the parser fails the catalog otherwise.
    /// </summary>
    public required bool UseLeagueBasedSettings { get; init; }

    public required BattlepassConfig BattlepassConfig { get; init; }

    public required QuestConfig QuestConfig { get; init; }

    public required SquadConfig SquadConfig { get; init; }

    public required RewardLimitConfig RewardLimitConfig { get; init; }

    public required DamageTypeCollection DamageTypes { get; init; }

    public required RandomShopSchedule RandomShopSchedule { get; init; }

    public required MarketingAnalyticsConfig MarketingAnalyticsConfig { get; init; }

    public required IReadOnlyDictionary<string, BotBehaviourStrategy> BotBehaviourStrategies { get; init; }

    public required bool HeatmapToggle { get; init; }

    public required LegalSettings LegalSettings { get; init; }

    public required TharnLevelsMigrationConfig TharnLevelsMigrationConfig { get; init; }

    public required V2TokenPerksRemoveMigrationConfig V2TokenPerksRemoveMigrationConfig { get; init; }

    public required V3MigrationConfig V3MigrationConfig { get; init; }

    public required V6MigrationConfig V6MigrationConfig { get; init; }

    /// <summary>
    /// Of the same type as TharnLevelsMigrationConfig, but read by the V7 tag and with checkToEmpty
    /// off. The two are easily swapped, and the compiler wouldn't notice.
    /// </summary>
    public required TharnLevelsMigrationConfig V7MigrationTharnConfig { get; init; }

    public required MatchEndByInactivityConfig MatchEndByInactivityConfig { get; init; }

    public required Option<double> LowMemoryEventTimeout { get; init; }

    /// <summary>
    /// One day when the settings don't say.
    /// </summary>
    public required TimeSpan LoginRefreshPeriod { get; init; }

    /// <summary>A catalog with mistakes is thrown back with all of them.</summary>
    public static TharnCatalog Create(ICatalog catalog) =>
        CatalogCache.Get(catalog, "__cache_key", (raw, _) => CreateWithValidation(raw, validateOfferConditions: false)).Strip("Catalog");

    /// <summary>The catalog, or every mistake in it. The conditions of offers and quests are tried out only when asked for.</summary>
    public static Validated<TharnCatalog> CreateWithValidation(ICatalog catalog, bool validateOfferConditions) =>
        new TharnCatalogParser(catalog, validateOfferConditions).Parse();

    public Option<DropTeamSlotDescription> FindSlotDescription(ItemUnion slotItem) =>
        SlotDescriptions.FirstOrDefault(slot => slot.Id == slotItem.BlueprintId).AsOption();

    /// <summary>
    /// Slot numbers start at 1. Whoever has an index from 0 adds 1 first, as PlayCheck does for the
    /// initial team.
    /// </summary>
    public Option<DropTeamSlotDescription> FindSlotDescription(int slotNumber) =>
        SlotDescriptions.FirstOrDefault(slot => slot.Number == slotNumber).AsOption();

    public Option<TharnBlueprint> FindTharnBlueprint(ItemBlueprintId id) => Tharns.Find(id);

    /// <summary>
    /// For ids that must exist: an unknown one throws. FindTharnBlueprint is for those that may be
    /// missing.
    /// </summary>
    public TharnBlueprint GetTharnBlueprint(ItemBlueprintId id) =>
        Tharns.Find(id).GetOrThrow(() => new TharnException($"Tharn not found (id={id})"));

    /// <summary>
    /// Only one of the two arguments counts, depending on the flag. By gear score it throws if no
    /// group is found.
    /// </summary>
    public MatchingConfig MatchingConfig(GearScore gearScore, LeagueRating leagueRating) => UseLeagueBasedSettings
        ? Leagues.Groups.GetGroupBy(leagueRating).MatchingConfig
        : GearScoreGroups.GetGroup(gearScore)
            .GetOrThrow(() => new TharnException("Gear score groups are not configured"))
            .MatchingConfig;

    /// <summary>The settings of a match: those of its players' league or gear-score group over the catalog's own.</summary>
    public IReadonlyBundle GetGameSettings(IReadonlyBundle matchmakerSettings)
    {
        // Empty when the matchmaker didn't send the one value that the flag asks for. With
        // league-based settings on, a gear score alone gives no group, and the other value isn't
        // tried in its place.
        var group = UseLeagueBasedSettings
            ? matchmakerSettings.GetIntOptional(MatchmakingAttributes.LeagueRating)
                .Map(rating => Leagues.Groups.GetGroupBy(new LeagueRating(rating)).Attributes)
            : matchmakerSettings.GetDoubleOptional(MatchmakingAttributes.GearScore)
                .Map(score => GearScoreGroups.GameModeSettings(score));
        // Without a group, or with one that changes nothing, the catalog's own bundle is returned
        // itself and not a copy.
        if (!group.TryGetValue(out var own) || own.IsEmpty) return Raw.Settings;

        // The group's attributes win over the catalog's where both have a key. The merge is
        // written out into a dictionary made just for this bundle, so it needs no copy on write.
        return new ReadonlyBundle(new MergedAttributes(Raw.Settings, own).ToDictionary(), copyOnWrite: false);
    }
}
