namespace Tharn.Meta;

public enum JokerRarity
{
    Normal = 0,
    Rare = 1,
    Epic = 2,
}

/// <summary>A kind of joker: an item that a player turns into a loot box by watching a video.</summary>
/// <param name="ViewLimit">How many a player may watch in a day; nothing for no limit.</param>
/// <param name="LimitAffectsByGlobalLimit">The videos count towards the limit of all videos too.</param>
/// <param name="IronSourcePlacement">Names the video for the service that shows it.</param>
public sealed record JokerDescription(
    ItemBlueprintId Id,
    JokerRarity Rarity,
    LootBoxId LootBoxId,
    Option<int> ViewLimit,
    bool LimitAffectsByGlobalLimit,
    string IronSourcePlacement)
{
    public static readonly Tag JokerTag = "joker";

    public static Validated<IReadOnlyCollection<JokerDescription>> Collect(ICatalog catalog) =>
        Protected.Result<IReadOnlyCollection<JokerDescription>>(
            protector => [.. catalog.FindItemBlueprints(JokerTag).Select(blueprint => protector.Strip(Create(catalog, blueprint)))]);

    public static Validated<JokerDescription> Create(ICatalog catalog, ItemBlueprint blueprint) => Protected.Result(protector =>
        new JokerDescription(
            blueprint.Id,
            protector.Strip(Validate.ShouldHasEnumAttr<JokerRarity>(blueprint, "rarity")),
            protector.Strip(Validate.ShouldHasLootBoxId(blueprint, catalog, "lootbox_id")),
            protector.Strip(ValidationUtils.ShouldHasViewLimit(blueprint, "view_limit")),
            protector.Strip(Validate.ShouldHasBoolAttr(blueprint, "daily_limit_toggle", false)),
            protector.Strip(Validate.ShouldHasStringAttr(blueprint, "placement"))));
}
