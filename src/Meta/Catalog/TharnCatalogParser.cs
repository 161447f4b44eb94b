/*
 * Turns a raw catalog into a TharnCatalog, or into the list of its errors. Parse first reads each
 * section into a Validated local, with Section turning exceptions into failures, and then unwraps
 * them all in one object initializer. Sections that build on others take them through
 * Validated.From, Map or FlatMap, so they run only on inputs that parsed. The order of the locals
 * follows these dependencies, while the order of the initializer is that of the report.
 */
namespace Tharn.Meta;

/// <summary>
/// Reads a catalog piece by piece. A piece that needs others waits for them; a bad one doesn't stop the rest, so that an author sees all
/// mistakes at once.
/// </summary>
internal sealed class TharnCatalogParser(ICatalog catalog, bool validateOfferConditions)
{
    /// <summary>
    /// Strip hands a section's errors to the protector, and the remaining sections are still read.
    /// What it returns for a failed section is therefore no value to build on: a section that needs
    /// another takes the Validated local, never the stripped property.
    /// </summary>
    public Validated<TharnCatalog> Parse() => Protected.Result(protector =>
    {
        // The sections from here to the weapon and armor details depend only on the catalog. They
        // come first because the creatures need them.
        var abilities = Section(() => AbilityDescriptionCollection.LoadFrom(catalog));
        var abilitySlots = Section(() => AbilitySlotDescriptionCollection.LoadFrom(catalog));
        var perks = Section(() => PerkDescriptionCollection.LoadFrom(catalog));
        var weapons = Section(() => WeaponDescription.Collect(catalog));
        var armors = Section(() => ArmorBlueprint.Collect(catalog));
        var weaponDetails = Section(() =>
            WeaponDetailBlueprint.Collect(catalog).Map(all => new DetailsCollection<WeaponDetailBlueprint>(all)));
        var armorDetails = Section(() =>
            ArmorDetailBlueprint.Collect(catalog).Map(all => new DetailsCollection<ArmorDetailBlueprint>(all)));
        var behaviours = Section(() => BotBehaviourStrategies.LoadFrom(catalog));
        // The lambda runs only when all seven inputs parsed. LoadFrom itself returns a Validated,
        // so From gives one within another, and Flat joins the two. The same pattern returns below
        // wherever a section has several inputs.
        var tharns = Section(() => Validated.From(
            abilities, abilitySlots, perks, weapons, armors, weaponDetails, armorDetails,
            (a, s, p, w, r, wd, ad) => TharnBlueprintCollection.LoadFrom(catalog, a, s, p, w, r, wd, ad)).Flat());
        // This and newLevelsMigration use the same loader and differ in the tag and in
        // checkToEmpty. Keep each with its own property in the initializer, as both have the same
        // type.
        var levelsMigration = Section(() => tharns.FlatMap(all =>
            TharnLevelsMigrationConfig.LoadFrom(catalog, all, TharnLevelsMigrationConfig.MigrationTag, checkToEmpty: true)));
        var perksMigration = Section(() => perks.FlatMap(all => V2TokenPerksRemoveMigrationConfig.LoadFrom(catalog, all)));
        var initialTharnsMigration = Section(() => tharns.FlatMap(all => V3MigrationConfig.From(catalog, all)));
        var newLevelsMigration = Section(() => tharns.FlatMap(all =>
            TharnLevelsMigrationConfig.LoadFrom(catalog, all, V7MigrationConfig.V7MigrationTharnTag, checkToEmpty: false)));
        var premium = Section(() => PremiumConfig.CreateFrom(catalog));
        // Offers is passed as a method, so its parameters must keep the order of the arguments
        // before it.
        var offers = Section(() => Validated.From(tharns, premium, weaponDetails, armorDetails, Offers).Flat());
        var slots = Section(() => tharns.FlatMap(SlotDescriptions));
        var heatmap = Section(() => Validated.Success(catalog.Settings.GetBool("heatmap_settings", false)));
        var nameCharacters = Section(() => PlayerNameValidCharsSettings.Parse(catalog));
        var shards = Section(() => tharns.FlatMap(ShardsCollection.CollectFrom));
        // Hangs on a chain: gacha needs shards, and shards need the creatures. When the creatures
        // fail, neither of the others is read.
        var gacha = Section(() => shards.FlatMap(all => GachaConfig.CreateFrom(catalog, all)));
        var promoVideo = Section(() => PromoVideoConfig.Create(catalog));
        var gearScoreGroups = Section(() => GearScoreGroups.Create(catalog));
        var leagues = Section(() => LeaguesConfig.CreateFrom(catalog));
        // Gets leagues still wrapped, not through FlatMap, so that the flag is read even when the
        // leagues failed.
        var byLeague = Section(() => UseLeagueBasedSettings(leagues));
        var battleChest = Section(() => leagues.FlatMap(config => BattleChestDescription.Create(catalog, config.Groups)));
        // Only an input for the equipment migration and the battle pass. It has no property of its
        // own and is never stripped.
        var currencies = shards.Map(all => new CurrenciesCollection(all));
        var equipmentMigration = Section(() => Validated.From(
            weapons, armors, perks, currencies, (w, a, p, c) => V6MigrationConfig.From(catalog, w, a, p, c)).Flat());
        // The lambda's parameters follow the order of the inputs, but BattlepassConfig.From takes
        // the details before the premium blueprints and the currencies last. The quests below are
        // reordered in a like manner.
        var battlepass = Section(() => Validated.From(
            tharns, premium, currencies, weaponDetails, armorDetails,
            (t, p, c, wd, ad) => BattlepassConfig.From(catalog, t, wd, ad, p.PremiumBlueprints, c)).Flat());
        var quests = Section(() => Validated.From(
            tharns, premium, weaponDetails, armorDetails,
            (t, p, wd, ad) => QuestConfig.CreateFrom(catalog, t, wd, ad, p.PremiumBlueprints, validateOfferConditions)).Flat());
        // The creatures aren't used here or for the reward limit; FlatMap only makes both wait for
        // them. While the creatures have mistakes, those of these two sections don't show.
        var squads = Section(() => tharns.FlatMap(_ => SquadConfig.CreateFrom(catalog)));
        var rewardLimit = Section(() => tharns.FlatMap(_ => RewardLimitConfig.CreateFrom(catalog)));
        var damageTypes = Section(() => DamageTypeCollection.Create(catalog));
        var marketing = Section(() => MarketingAnalyticsConfig.CreateFrom(catalog));
        var randomShop = Section(() => RandomShopSchedule.From(catalog));

        // Each finished match reads it anew, for its league's rewards. Then it is too late for mistakes.
        protector.Strip(Section(() => DirezIrorodedGameRewardsConfig.Read(catalog, rewards: null!)));

        // The order is that of the errors in the report.
        return new TharnCatalog
        {
            Raw = catalog,
            Tharns = protector.Strip(tharns),
            Perks = protector.Strip(perks),
            Weapons = protector.Strip(weapons),
            WeaponDetails = protector.Strip(weaponDetails),
            Armors = protector.Strip(armors),
            ArmorDetails = protector.Strip(armorDetails),
            Abilities = protector.Strip(abilities),
            Currency = Read(() => CurrencySettings.From(catalog)),
            Maps = Read(() => Map.LoadAllFrom(catalog)),
            SlotDescriptions = protector.Strip(slots),
            BattleChest = protector.Strip(battleChest),
            Products = protector.Strip(Section(Products)),
            Offers = protector.Strip(offers),
            GearScore = protector.Strip(Section(() => slots.Map(all => GearScoreConfig.Create(catalog, all)))),
            GearScoreGroups = protector.Strip(gearScoreGroups),
            WinRate = Read(() => WinRateConfig.Create(catalog)),
            Tutorial = protector.Strip(Section(() => TutorialConfig.Create(catalog))),
            LoginRefreshPeriod = protector.Strip(Section(LoginRefreshPeriod)),
            VideoAdGlobalSettings = protector.Strip(Section(() => VideoAdGlobalSettings.Create(catalog))),
            RegularGiftSettings = protector.Strip(Section(() => RegularGiftSettings.Create(catalog))),
            NotifySettings = Read(() => NotifySettings.Create(catalog)),
            BattleResultVideoAdSettings = protector.Strip(Section(() => BattleResultVideoAdSettings.Create(catalog))),
            Jokers = protector.Strip(Section(() => JokerDescription.Collect(catalog))),
            HeatmapToggle = protector.Strip(heatmap),
            AbilitySlots = protector.Strip(abilitySlots),
            LegalSettings = protector.Strip(Section(() => LegalSettings.Create(catalog))),
            ValidPlayerNameCharRanges = protector.Strip(nameCharacters),
            BotBehaviourStrategies = protector.Strip(behaviours),
            TharnExpVideoAdSettings = protector.Strip(Section(() => TharnExpVideoAdSettings.Create(catalog))),
            CinemaVideoAdSettings = protector.Strip(Section(() => CinemaVideoAdSettings.Create(catalog))),
            OfferVideoAdSettings = protector.Strip(Section(() => OfferVideoAdSettings.Create(catalog))),
            Leagues = protector.Strip(leagues),
            PlayerProgression = protector.Strip(Section(() => PlayerProgression.From(catalog))),
            PushNotificationSettings = protector.Strip(Section(() => PushNotificationSettings.Create(catalog))),
            TharnLevelsMigrationConfig = protector.Strip(levelsMigration),
            V2TokenPerksRemoveMigrationConfig = protector.Strip(perksMigration),
            V3MigrationConfig = protector.Strip(initialTharnsMigration),
            V6MigrationConfig = protector.Strip(equipmentMigration),
            V7MigrationTharnConfig = protector.Strip(newLevelsMigration),
            PromoVideo = protector.Strip(promoVideo),
            MatchEndByInactivityConfig = protector.Strip(Section(() => MatchEndByInactivityConfig.CreateFrom(catalog))),
            PremiumConfig = protector.Strip(premium),
            UseLeagueBasedSettings = protector.Strip(byLeague),
            LowMemoryEventTimeout = Read(() => catalog.Settings.GetDoubleOptional("low_memory_event_timeout")),
            BattlepassConfig = protector.Strip(battlepass),
            GachaConfig = protector.Strip(gacha),
            Shards = protector.Strip(shards),
            QuestConfig = protector.Strip(quests),
            SquadConfig = protector.Strip(squads),
            RewardLimitConfig = protector.Strip(rewardLimit),
            DamageTypes = protector.Strip(damageTypes),
            RandomShopSchedule = protector.Strip(randomShop),
            MarketingAnalyticsConfig = protector.Strip(marketing),
        };

        // For readers that return a plain value and can report trouble only by throwing. Section
        // turns that into an error, and stripping at once puts it in the report at the place of
        // the property.
        T Read<T>(Func<T> read) => protector.Strip(Section(() => Validated.Success(read())));
    });

    /// <summary>A piece that throws is one mistake among the others.</summary>
    private Validated<T> Section<T>(Func<Validated<T>> parse)
    {
        // The parser comes as a delegate so that it runs inside this try. Were its result passed
        // in instead, an exception would be thrown before Section is entered and would end the
        // whole parse.
        try
        {
            return parse();
        }
        catch (Exception error)
        {
            // Looks for the item whose attribute bundle the exception came from. It compares by
            // reference, since two items may well have equal attributes. The result is null when
            // the bundle belongs to no item, for instance when the error arose in the settings.
            var item = catalog.ItemBlueprints.FirstOrDefault(item => ReferenceEquals(item.Attributes, AttributeErrors.FindOwner(error)));
            // Describe may have nothing to say of an exception. Its type and message are reported
            // then, under "TharnCatalog.ctor", so that no failure is lost.
            return Validated.Fail<T>([AttributeErrors.Describe(error, item)
                ?? new ValidationError($"{nameof(TharnCatalog)}.ctor", $"{error.GetType().FullName}: {error.Message}")]);
        }
    }

    /// <summary>The items that one parser accepts. An item that it chokes on is named.</summary>
    private Validated<IReadOnlyList<T>> Collect<T>(Func<ItemBlueprint, bool> isMeant, Func<ItemBlueprint, Validated<T>> parse) =>
        catalog.ItemBlueprints.Where(isMeant).ReadItems(parse);

    /// <summary>
    /// Has no inputs from other sections, so the initializer runs it directly.
    /// </summary>
    private Validated<IReadOnlyList<ProductBlueprint>> Products() => Collect(ProductBlueprint.IsProduct, ProductBlueprint.CreateFrom);

    /// <summary>
    /// Reads each offer by itself and then compares them with one another. The second step needs
    /// the whole list, so duplicates are looked for only when every offer parsed.
    /// </summary>
    private Validated<IReadOnlyList<OfferBlueprint>> Offers(
        TharnBlueprintCollection tharns,
        PremiumConfig premium,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails)
    {
        // The SKUs of all offers, taken from the raw items so that an offer being read can be
        // checked against ones that come after it. Lazy builds the set when first asked for, and
        // all offers share it. A missing SKU, or one that isn't text, becomes an empty string and
        // is filtered out.
        var knownSkus = new Lazy<HashSet<string>>(() => new HashSet<string>(
            catalog.ItemBlueprints.Where(OfferBlueprint.IsOfferBlueprint)
                .Select(offer => offer.Attributes.GetOptional("SKU").Map(sku => sku.AsObject() as string ?? "").GetOrElse(""))
                .Where(sku => sku.Length > 0),
            StringComparer.InvariantCultureIgnoreCase));
        return Collect(OfferBlueprint.IsOfferBlueprint, offer => OfferBlueprint.CreateFrom(
            catalog, tharns, weaponDetails, armorDetails, premium.PremiumBlueprints, offer, knownSkus, validateOfferConditions))
            .FlatMap(offers =>
            {
                // Ignores case as knownSkus does, so "Pack_1" and "pack_1" are the same.
                var sold = new HashSet<string>(StringComparer.InvariantCultureIgnoreCase);
                // Add returns false for a SKU that is already there, so the first offer passes and
                // each later one is listed: a, A, b gives A. Offers without a dollar price aren't
                // compared. ToList is needed because the filter changes sold: a second run of the
                // query, for the message, would find every SKU there already and list them all.
                var duplicates = offers.Select(offer => offer.Price).OfType<DollarPrice>().Select(price => price.Sku)
                    .Where(sku => !sold.Add(sku)).ToList();
                // One error names all the duplicates, and the section fails as a whole.
                return duplicates.Count > 0
                    ? Validated.Fail<IReadOnlyList<OfferBlueprint>>(
                        "catalog", $"Offers with duplicated sku: {string.Join(",", duplicates)}")
                    : Validated.Success(offers);
            });
    }

    /// <summary>
    /// Three items with the slot tag give the numbers 1, 2 and 3, and each is read on its own. The
    /// items only supply the count here; finding the one for a number is up to
    /// DropTeamSlotDescription.Create. Without such items the range is empty.
    /// </summary>
    private Validated<IReadOnlyList<DropTeamSlotDescription>> SlotDescriptions(TharnBlueprintCollection tharns) =>
        Enumerable.Range(1, catalog.FindItemBlueprints(TharnCatalog.DropTeamSlotTag).Count)
            .ReadAll(number => DropTeamSlotDescription.Create(catalog, tharns, number));

    /// <summary>
    /// The setting is in seconds: 3600 gives an hour, and a missing one gives a day. No range is
    /// checked here.
    /// </summary>
    private Validated<TimeSpan> LoginRefreshPeriod() =>
        Validate.ShouldHasOptIntAttr(catalog.Settings, "login_refresh_period_sec", Settings.ErrorLocation)
            .Map(seconds => seconds.Map(count => TimeSpan.FromSeconds(count)).GetOrElse(TimeSpan.FromDays(1)));

    /// <summary>
    /// Refuses league-based settings without a league group, since TharnCatalog would then have
    /// none to choose from in MatchingConfig and GetGameSettings.
    /// </summary>
    private Validated<bool> UseLeagueBasedSettings(Validated<LeaguesConfig> leagues)
    {
        var byLeague = catalog.Settings.GetBool(TharnCatalog.UseLeagueBasedSettingsAttr, false);
        // When the leagues themselves failed, the flag still passes. Their own errors tell the
        // cause, and a complaint that no groups are configured would mislead. With the flag off,
        // having no groups is allowed.
        return byLeague && leagues.IsSuccess && leagues.Value.Groups.Groups.Count == 0
            ? Validated.Fail<bool>(TharnCatalog.UseLeagueBasedSettingsAttr.Value, "League groups are not configured")
            : Validated.Success(byLeague);
    }
}
