/*
 * Turns the raw catalog into the TharnCatalog in one pass through Read. Abilities and details are
 * read first, because ReadTharn links each creature to them: abilities by blueprint id, details by
 * balance prefix and slot. Creatures and abilities both get their level entries from Levels, which
 * lays each level's attributes over those of the base. The reader keeps no state of its own, so
 * every call builds a new catalog.
 */
namespace Tharn.Meta.Model;

using global::Nexarch.Common;
using global::Nexarch.Domain;
using global::Nexarch.Domain.Model;
using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Catalogs;
using global::Nexarch.Domain.Model.Items;
using global::Tharn.Common;
using global::Tharn.Meta.Leagues;
using global::Tharn.Meta.Players;

/// <summary>
/// Makes the typed catalog of what a match reads. A creature, an ability and their levels are blueprints named "x_base", "x_1", "x_2" …; a
/// level's attributes hide those of the base. A missing attribute is an exception that names it.
/// </summary>
public static class CatalogReader
{
    private const int DetailSlots = 3;

    public static TharnCatalog Read(ICatalog catalog)
    {
        // Lines without a base blueprint are dropped here, and ReadAbility relies on that when it
        // takes Base.Value.
        var abilities = new AbilityDescriptionCollection(
            catalog.Progressions.Where(line => line.Base.Map(blueprint => blueprint.HasTag("ability")).GetOrElse(false)).Select(ReadAbility));
        var weaponDetails = ReadDetails(catalog, "weapon_detail", (id, attributes, dbId, tharns, slot) =>
            new WeaponDetailBlueprint(id, attributes, dbId, tharns, slot));
        var armorDetails = ReadDetails(catalog, "armor_detail", (id, attributes, dbId, tharns, slot) =>
            new ArmorDetailBlueprint(id, attributes, dbId, tharns, slot));
        // Leagues are sorted by rating because TharnCatalog takes the last one whose bound is not
        // above the player's: with bounds 0, 1000 and 2000, a rating of 1500 gives the league at
        // 1000. Damage types keep the order in which the catalog yields them, and that order
        // becomes their index. The gear-score groups are empty, so only league-based settings can
        // override the catalog's.
        return new TharnCatalog
        {
            Raw = catalog,
            Abilities = abilities,
            WeaponDetails = weaponDetails,
            ArmorDetails = armorDetails,
            Tharns = new TharnBlueprintCollection(
                catalog.FindItemBlueprints("tharn").Select(blueprint => ReadTharn(catalog, blueprint, abilities, weaponDetails, armorDetails))),
            DamageTypes = new DamageTypeCollection(catalog.FindItemBlueprints("dmg_type").Select(ReadDamageType)),
            Leagues = new LeaguesConfig(
                [.. catalog.FindItemBlueprints("league")
                    .Select(league => new LeagueGroup(league.Id.Value, league.Attributes["rating"].AsInt(), league.Attributes))
                    .OrderBy(league => league.RatingLeftBound)]),
            PlayerProgression = PlayerProgression.From(catalog),
            PremiumConfig = new PremiumConfig(catalog.Settings.GetDouble("premium/postcombat_soft", 0)),
            GearScoreGroups = new GearScoreGroups([]),
            BotBehaviourStrategies = BotBehaviourStrategies.LoadFrom(catalog).Value,
            UseLeagueBasedSettings = catalog.Settings.GetBool("mm/use_league_based_settings", false),
        };
    }

    private static TharnBlueprint ReadTharn(
        ICatalog catalog,
        ItemBlueprint blueprint,
        AbilityDescriptionCollection abilities,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails)
    {
        var attributes = blueprint.Attributes;
        // The prefix does two jobs: it finds the line that holds the creature's levels, and it
        // picks the details that fit its slots.
        var prefix = new TharnBalancePrefix(attributes["balance"].AsString());
        var line = catalog.Progressions.FindProgression(prefix.Value)
            .GetOrThrow(() => new CatalogException($"The creature '{blueprint.Id}' has no balance line '{prefix}'."));
        // Abilities are named on the base, not per level, with comma or semicolon between them:
        // "a, b;c" gives three names. Without the attribute the creature has no abilities. The
        // names are trimmed below, as the split leaves the spaces in.
        var abilityNames = line.Base.Value.Attributes.GetString("ability", "").Split([',', ';'], StringSplitOptions.RemoveEmptyEntries);
        // Grade and weight must be present on the base or the level, while a missing power counts
        // as 0. The weight is matched to a TharnSize in any letter case, so "xl" gives XL, and an
        // unknown name throws. An ability that was not read before stops the whole load.
        return new TharnBlueprint
        {
            Id = blueprint.Id,
            Name = blueprint.Name,
            BalancePrefix = prefix,
            TharnDbId = attributes["tharn_db_id"].AsInt(),
            InitialLevel = attributes["level"].AsInt(),
            ShowcaseOrder = attributes.GetIntOptional("showcase_order"),
            HideInShop = attributes.GetBool("hide_in_shop", false),
            Progression = Levels(line, (level, _, all) => new TharnBalance
            {
                Level = level,
                Grade = all["grade"].AsInt(),
                Power = all.GetInt("stats/power", 0),
                Size = Enum.Parse<TharnSize>(all["weight"].AsString(), true),
                Attributes = all,
            }),
            Abilities = new AbilityDescriptionCollection(abilityNames.Select(name =>
                abilities.Find(ItemBlueprintId.ValueOf(name.Trim() + CatalogProgressionsFactory.BaseBlueprintSuffix))
                    .GetOrThrow(() => new CatalogException($"The creature '{blueprint.Id}' has an unknown ability '{name.Trim()}'.")))),
            WeaponSlots = Slots(weaponDetails, prefix),
            ArmorSlots = Slots(armorDetails, prefix),
        };
    }

    /// <summary>
    /// The id is that of the base blueprint, which is why ReadTharn adds the base suffix to a name
    /// before it looks the ability up.
    /// </summary>
    private static AbilityDescription ReadAbility(CatalogProgression line) => new()
    {
        Id = line.Base.Value.Id,
        AbilityDbId = line.Base.Value.Attributes["ability_db_id"].AsInt(),
        Progression = Levels(line, (level, name, all) => new AbilityProgressionEntry
        {
            Level = level,
            Name = name,
            Rarity = Enum.Parse<Rarity>(all["ui/rarity"].AsString(), true),
            Attributes = all,
        }),
    };

    /// <summary>
    /// The level number is the position in the line plus one, not something read from the
    /// blueprint, so the order of line.Levels decides it. Each level is given the name of the base.
    /// With grade 1 on the base and grade 2 on a level, that level has grade 2, and attributes it
    /// lacks come from the base.
    /// </summary>
    private static T[] Levels<T>(CatalogProgression line, Func<int, string, IReadonlyBundle, T> create) =>
    [
        .. line.Levels.Select((level, index) => create(
            index + 1,
            line.Base.Value.Name,
            new ReadonlyBundle(new MergedAttributes(line.Base.Value.Attributes, level.Attributes).ToDictionary(), copyOnWrite: false))),
    ];

    /// <summary>
    /// The "tharn" attribute lists balance prefixes split by commas. They are trimmed because
    /// prefixes compare without regard to case but not to spaces: "a, b" must yield "b", not " b".
    /// </summary>
    private static DetailsCollection<T> ReadDetails<T>(
        ICatalog catalog, Tag tag, Func<ItemBlueprintId, IReadonlyBundle, int, TharnBalancePrefix[], int, T> create)
        where T : IDetailBlueprint =>
        new([.. catalog.FindItemBlueprints(tag).Select(detail => create(
            detail.Id,
            detail.Attributes,
            detail.Attributes["db_id"].AsInt(),
            Array.ConvertAll(detail.Attributes["tharn"].AsString().Split(','), name => new TharnBalancePrefix(name.Trim())),
            detail.Attributes["slot"].AsInt()))]);

    /// <summary>
    /// The result has three slots in order, 1 to 3, and a slot that nothing fits is kept with an
    /// empty list. A detail with another slot number stays in the collection but shows up in no
    /// slot.
    /// </summary>
    private static DetailSlotBlueprint<T>[] Slots<T>(DetailsCollection<T> details, TharnBalancePrefix prefix)
        where T : IDetailBlueprint =>
    [
        .. Enumerable.Range(1, DetailSlots).Select(slot => new DetailSlotBlueprint<T>(
            slot, [.. details.Collection.Where(detail => detail.Slot == slot && detail.Tharn.Contains(prefix))])),
    ];

    /// <summary>
    /// Index is not set here; DamageTypeCollection assigns it from the position.
    /// </summary>
    private static DamageTypeSettings ReadDamageType(ItemBlueprint blueprint)
    {
        return new DamageTypeSettings
        {
            Id = blueprint.Id.Value,
            UseLargeDamageNumbers = Flag("ui_large_damage_numbers"),
            FlickerWithCrosshair = Flag("ui_damage_impact"),
            ShowIncomingDamageDirection = Flag("ui_damage_direction"),
            IsAimAssistTrigger = Flag("aim_assist_trigger"),
            SupportsCriticalHit = Flag("supports_critical_hit"),
            SupportsWeaponStacks = Flag("supports_weapon_stacks"),
            SupportsDamageStackingPerk = Flag("supports_damage_stacking_perk"),
            SupportsTeslaSplitDamagePerk = Flag("supports_tesla_damage_split_perk"),
            SupportsWeaponLifeSteal = Flag("supports_weapon_lifesteal"),
            SupportsAbilityLifeSteal = Flag("supports_ability_lifesteal"),
            IsWeaponDamage = Flag("is_weapon"),
            IsAbilityDamage = Flag("is_ability"),
            IsDotDamage = Flag("is_dot"),
        };

        // A flag that the blueprint lacks is false, so a damage type takes part only in what it
        // names.
        bool Flag(string name) => blueprint.Attributes.GetBoolWithConversion("dmg_type_mechanics/" + name, false);
    }
}
