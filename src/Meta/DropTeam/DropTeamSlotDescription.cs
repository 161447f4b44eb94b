namespace Tharn.Meta;

/// <summary>What the catalog says of one slot of the drop team.</summary>
public sealed record DropTeamSlotDescription(
    ItemBlueprintId Id,
    int Number,
    int SpawnPrice,
    IReadOnlyList<TharnSize> AcceptableSizes,
    IReadOnlyCollection<TharnBlueprint> Gifts,
    IReadOnlyList<IUnlockStrategy<DropTeamSlot>> UnlockStrategies)
{
    private static readonly BundlePath NumberAttr = "number", SpawnPriceAttr = "price_spawn";

    public static ItemBlueprintId IdOf(int number) => ItemBlueprintId.ValueOf($"slot_{number}");

    public static Validated<DropTeamSlotDescription> Create(ICatalog catalog, TharnBlueprintCollection tharns, int slotId)
    {
        var id = IdOf(slotId);
        if (!catalog.FindItemBlueprint(id).TryGetValue(out var blueprint))
        {
            return Validated.Fail<DropTeamSlotDescription>(
                "blueprint",
                $"Can't create slot description '{slotId}'. Blueprint with ID '{id}' does not found.",
                new CustomErrorLocation("catalog"));
        }

        return Validated.From(
            Validate.ShouldHasIntAttr(blueprint, NumberAttr),
            Validate.ShouldHasIntAttr(blueprint, SpawnPriceAttr)
                .And(price => price >= 0, SpawnPriceAttr.Value, "Spawn price should be eq or greater then zero", blueprint),
            ReadGifts(blueprint, tharns),
            (number, spawnPrice, gifts) => new DropTeamSlotDescription(
                blueprint.Id, number, spawnPrice, ReadSizes(blueprint), gifts,
                Meta.UnlockStrategies.Collect<DropTeamSlot>(catalog, blueprint, null)));
    }

    private static Validated<IReadOnlyCollection<TharnBlueprint>> ReadGifts(ItemBlueprint blueprint, TharnBlueprintCollection tharns) =>
        Protected.Result<IReadOnlyCollection<TharnBlueprint>>(protector =>
        {
            var gifts = new List<TharnBlueprint>();
            for (var number = 1; blueprint.Attributes.GetOptional($"gift_{number}").IsExists; number++)
            {
                gifts.Add(protector.Strip(Validate.ShouldHasStringAttr(blueprint, $"gift_{number}")
                    .FlatMap(tharn => tharns.GetValidated(ItemBlueprintId.ValueOf(tharn), blueprint))));
            }

            return gifts;
        });

    private static TharnSize[] ReadSizes(ItemBlueprint blueprint) =>
    [
        .. Enum.GetValues<TharnSize>().Where(size =>
            blueprint.Attributes.GetString(size.ToString(), null) is { } accepted
            && accepted.Equals("Y", StringComparison.OrdinalIgnoreCase)),
    ];
}
