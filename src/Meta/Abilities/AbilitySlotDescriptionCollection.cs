/*
 * Groups the catalog's slot descriptions by the lower-cased base id of their creature, sorts each
 * group by number and accepts the result only if the numbers run without gaps. LoadFrom builds the
 * dictionary and hands it to Create, which checks it before it calls the private constructor.
 * FindTharnSlots lowers the id in the same way as LoadFrom did, so the two must change together.
 */
namespace Tharn.Meta;

/// <summary>The ability slots of every creature, each creature's in the order of their numbers.</summary>
public sealed class AbilitySlotDescriptionCollection
{
    private readonly Dictionary<string, IReadOnlyList<AbilitySlotDescription>> _slotsByTharn;

    private AbilitySlotDescriptionCollection(Dictionary<string, IReadOnlyList<AbilitySlotDescription>> slotsByTharn) =>
        _slotsByTharn = slotsByTharn;

    public static Validated<AbilitySlotDescriptionCollection> LoadFrom(ICatalog catalog) => catalog.Collect<AbilitySlotDescription>()
        .Map(slots => slots.GroupBy(slot => slot.Tharn.ToLowerInvariant())
            .ToDictionary(group => group.Key, IReadOnlyList<AbilitySlotDescription> (group) => [.. group.OrderBy(slot => slot.Number)]))
        .FlatMap(Create);

    /// <summary>Refuses slots whose numbers are not 1, 2, 3 and so on.</summary>
    public static Validated<AbilitySlotDescriptionCollection> Create(Dictionary<string, IReadOnlyList<AbilitySlotDescription>> slotsByTharn)
    {
        // The position in the list gives the expected number, so each list must already be sorted.
        // Numbers 1, 3, 4 give two errors (3 against 2, 4 against 3); numbers 1, 1 give one (1
        // against 2).
        var errors = slotsByTharn.Values
            .SelectMany(slots => slots.Select((slot, index) => (Slot: slot, Expected: index + 1)))
            .Where(entry => entry.Slot.Number != entry.Expected)
            .Select(entry => new ValidationError(
                "number",
                $"Ability slot number inconsistency was detected (blueprint={entry.Slot.Blueprint.Id},tharn={entry.Slot.Tharn},"
                + $"actual_slot_number={entry.Slot.Number},expected_slot_number={entry.Expected})"))
            .ToList();
        return errors.Count > 0
            ? Validated.Fail<AbilitySlotDescriptionCollection>(errors)
            : Validated.Success(new AbilitySlotDescriptionCollection(slotsByTharn));
    }

    /// <summary>The slots of the creature with this base balance.</summary>
    public Option<IReadOnlyList<AbilitySlotDescription>> FindTharnSlots(ItemBlueprintId blueprintId) =>
        _slotsByTharn.GetOptional(blueprintId.Value.ToLowerInvariant());
}
