/*
 * Reads one gacha step from a catalog item and checks it on the way. The field initialisers
 * describe how each value is taken from the blueprint, so instances are made through
 * Parsers.Parse, as GachaLineDescription.CollectFrom does. ParseStep ties the step value to the
 * super tag, and ParseLootBoxContent resolves the loot box for the default case and for each
 * experiment group. Both the catalog and the known shards are needed for that last part.
 */
namespace Tharn.Meta;

/// <summary>
/// One step of a gacha line: what a spin costs and which loot box it opens. A regular step is the normal draw, a super step replaces it
/// every so many spins, a special one at exactly one spin.
/// </summary>
public sealed class GachaLineEntry(ICatalogData catalog, ShardsCollection shards)
{
    public static readonly Tag Tag = "gacha";
    public static readonly Tag SuperTag = "super";

    private const string LootBoxAttr = "lootboxid";

    public readonly GachaLineEntryId Id = Attributes.Custom(blueprint => new GachaLineEntryId(blueprint.Id));
    public readonly GachaLineKind Kind = Attributes.Custom(GachaLineKind.Parse);
    public readonly bool IsSuper = Attributes.Custom(blueprint => blueprint.HasTag(SuperTag));
    /// <summary>
    /// Exactly one price is accepted; none and several give the same error.
    /// </summary>
    public readonly Price Price = Attributes.Custom(blueprint => blueprint.Prices.Values.Count == 1
        ? Validated.Success(blueprint.Prices.Values[0])
        : Validated.Fail<Price>("price", "Gacha step price is not set.", blueprint));
    /// <summary>
    /// Without the attribute the step gets the lowest int, so no stated priority can be below it.
    /// </summary>
    public readonly int Priority = Attributes.Int("priority", int.MinValue);
    public readonly Option<int> Step = Attributes.Custom(ParseStep);
    /// <summary>
    /// IsActiveAfter includes this bound but leaves out MaxSpinCount: with 5 and 10 it holds for 5
    /// to 9 spins. A bound that is absent does not limit its side.
    /// </summary>
    public readonly Option<int> MinSpinCount = Attributes.IntOpt("minSpinCount");
    public readonly Option<int> MaxSpinCount = Attributes.IntOpt("maxSpinCount");
    public readonly bool DisplaySuper = Attributes.Bool("displaySuper", false);
    public readonly AbTestedValue<GachaWellKnownLootBoxContent> Content =
        Attributes.Custom(blueprint => ParseLootBoxContent(catalog, shards, blueprint));

    /// <summary>A super step counts from a number of spins on, or up to one.</summary>
    public bool IsActiveAfter(int spinsCount) =>
        spinsCount >= MinSpinCount.GetOrElse(int.MinValue) && (MaxSpinCount.IsEmpty || spinsCount < MaxSpinCount.Value);

    private static Validated<Option<int>> ParseStep(ItemBlueprint blueprint)
    {
        var step = Validate.ShouldHasOptIntAttr(blueprint, "step");
        // Presence is checked ahead of the size, which reads the value. The least step for a super
        // spin is 2; without the tag the step may be missing, and its size is not checked.
        return blueprint.HasTag(SuperTag)
            ? step.And(value => value.IsExists, "step", "Step value required for super spin", blueprint)
                .And(value => value.Value > 1, "step", "Step value should be > 1 for super spin", blueprint)
            : step;
    }

    /// <summary>
    /// The plain attribute is required and gives the default content. An experiment group may
    /// override it under the same name followed by a slash and the group's name.
    /// </summary>
    private static Validated<AbTestedValue<GachaWellKnownLootBoxContent>> ParseLootBoxContent(
        ICatalogData catalog, ShardsCollection shards, ItemBlueprint blueprint) => ReadLootBox(catalog, shards, blueprint, LootBoxAttr)
        .And(content => content.IsExists, LootBoxAttr, "Value required.", blueprint)
        .FlatMap(defaultContent =>
        {
            var groups = new Dictionary<ExperimentGroup, GachaWellKnownLootBoxContent>();
            // A group without its own attribute is left out of the dictionary, which therefore
            // holds overrides only. The first group that fails ends the parse, so errors of later
            // groups show up only once that one is valid.
            foreach (var group in Enum.GetValues<ExperimentGroup>())
            {
                var content = ReadLootBox(catalog, shards, blueprint, $"{LootBoxAttr}/{group}");
                if (content.IsFail) return Validated.Fail<AbTestedValue<GachaWellKnownLootBoxContent>>(content.Errors);

                content.Value.Just(tested => groups.Add(group, tested));
            }

            return Validated.Success(new AbTestedValue<GachaWellKnownLootBoxContent>(defaultContent.Value, groups));
        });

    /// <summary>
    /// A missing attribute is a success with no content, which lets the caller decide whether it is
    /// required. An id that the catalog does not know fails, and so does a box that breaks the
    /// rules of GachaWellKnownLootBoxContent.CreateFrom.
    /// </summary>
    private static Validated<Option<GachaWellKnownLootBoxContent>> ReadLootBox(
        ICatalogData catalog, ShardsCollection shards, ItemBlueprint blueprint, BundlePath path) =>
        Validate.ShouldHasOptStringAttr(blueprint, path).FlatMap(text =>
        {
            if (text.IsEmpty) return Validated.Success(Option.None<GachaWellKnownLootBoxContent>());

            var id = LootBoxId.ValueOf(text.Value);
            return catalog.FindLootBox(id).TryGetValue(out var lootBox)
                ? GachaWellKnownLootBoxContent.CreateFrom(shards, lootBox).Map(Option.Some)
                : Validated.Fail<Option<GachaWellKnownLootBoxContent>>(
                    LootBoxAttr, $"Loot box with ID '{id}' does not found.", blueprint);
        });
}
