/*
 * Turns a preset's XML into a BotPreset, checking it against the catalog on the way. Parse goes
 * down from team slots to creatures, and from each creature to its details, abilities and
 * behaviours; on each level Choose gathers the weighted alternatives into a OneOf, from which
 * BotFactory later draws. Values that break a rule become validation errors, while a missing
 * required text attribute or a number that can't be read throws. Team and ability slots must also
 * form an unbroken sequence, which CheckSequence tests after sorting.
 */
using System.Xml;
using System.Xml.Linq;

namespace Tharn.Meta;

/// <summary>Reads the XML in which the catalog writes the presets of bots, and tells every mistake in it.</summary>
public static class BotPresetParser
{
    /// <summary>Text that is no preset at all throws.</summary>
    public static Validated<BotPreset> Parse(ITharnCatalog catalog, string xml)
    {
        // With default settings the reader prohibits a DTD, so text with a DOCTYPE throws.
        using var reader = XmlReader.Create(new StringReader(xml));
        var preset = XElement.Load(reader);
        if (preset.Name != "preset") throw new XmlException($"Expected a <preset>, but <{preset.Name}> was found.");
        // Slots may be written in any order but must be numbered 1, 2, 3 and so on without gaps. A
        // missing or empty drop_team fails too, so a preset has at least slot 1. This also meets
        // the checks in the constructor of BotPreset, which would throw.
        return Entries(preset, "drop_team", "slot").ReadAll(slot => ParseSlot(catalog, slot)).FlatMap(slots => CheckSequence(
            slots.OrderBy(slot => slot.Number).ToList(),
            slot => slot.Number,
            1,
            "Preset.DropTeam",
            "Bot drop team slots definition").Map(ordered => new BotPreset(ordered)));
    }

    private static Validated<BotDropTeamSlot> ParseSlot(ITharnCatalog catalog, XElement slot)
    {
        var number = Int(slot, "number");
        // The weight is checked first, and a creature with a negative one isn't parsed further. A
        // slot without a number reads as 0 and fails the range.
        return number is >= 1 and <= 5
            ? Choose(slot.Elements("tharn"), tharn =>
                CheckWeight(tharn, "Preset.DropTeam.Tharn.Weight", "Tharn").FlatMap(_ => ParseTharn(catalog, tharn)))
                    .Map(choice => new BotDropTeamSlot(number, choice))
            : Validated.Fail<BotDropTeamSlot>("Preset.DropTeam.SlotNumber", "Drop team slot number should be in range [1 .. 5]");
    }

    private static Validated<BotTharn> ParseTharn(ITharnCatalog catalog, XElement tharn)
    {
        var prefix = new TharnBalancePrefix(Text(tharn, "id"));
        var property = $"Preset.Tharn(id={prefix})";
        // Everything below needs the blueprint, so an unknown creature ends here with this single
        // error.
        if (!catalog.Tharns.Find(prefix).TryGetValue(out var blueprint))
            return Validated.Fail<BotTharn>(property, $"Can't find tharn with balance prefix '{prefix}'");

        var (first, last) = (blueprint.Progression.FirstLevel, blueprint.Progression.LastLevel);
        // All five parts are parsed before they are joined, even if the level is out of range.
        // Both ends of the level range are allowed.
        return Validated.From(
            Validated.Success(Int(tharn, "level")).And(
                level => level >= first && level <= last, property, $"Tharn level should be in range [{first} .. {last}]"),
            ParseDetails(tharn, "weapon", blueprint.WeaponSlots),
            ParseDetails(tharn, "armor", blueprint.ArmorSlots),
            ParseAbilities(tharn, blueprint),
            ParseBehaviours(catalog, tharn, property),
            (level, weapons, armors, abilities, behaviour) => new BotTharn(blueprint, level, weapons, armors, abilities, behaviour));
    }

    private static Validated<BotSlot<T>?[]> ParseDetails<T>(XElement tharn, string kind, IReadOnlyList<DetailSlotBlueprint<T>> blueprints)
        where T : IDetailBlueprint => Entries(tharn, $"{kind}_slots", "slot")
        .ReadAll(slot =>
        {
            var number = Int(slot, "number");
            return Choose(slot.Elements("detail"), detail => CheckWeight(detail, "Weight", $"Tharn {kind} detail").FlatMap(_ =>
            {
                var id = ItemBlueprintId.ValueOf(Text(detail, "id"));
                // Slot numbers count from 1 and the list from 0, so slot 2 looks in blueprints[1].
                // Only details which that very slot allows are found.
                return blueprints[number - 1].Details.FirstOrDefault(allowed => allowed.BlueprintId == id) is { } found
                    ? Validated.Success(found)
                    : Validated.Fail<T>("Id", $"Can't find detail with id '{Text(detail, "id")}' in tharn {kind} slot '{number}'");
            })).Map(choice => new BotSlot<T>(number, choice));
        })
        .Map(parsed =>
        {
            // One place for each slot of the blueprint, whatever the preset mentions: with three
            // slots and only number 2 given, the result is null, slot 2, null. BotFactory passes
            // over the nulls.
            var slots = new BotSlot<T>?[blueprints.Count];
            foreach (var slot in parsed) slots[slot.Number - 1] = slot;
            return slots;
        });

    private static Validated<IReadOnlyList<BotSlot<AbilityDescription>>> ParseAbilities(XElement tharn, TharnBlueprint blueprint)
    {
        var slots = Entries(tharn, "abilities", "slot").ToList();
        // Leaves before Max, which throws on an empty sequence, and before CheckSequence, which
        // refuses one. A creature without ability slots thus ignores what the preset lists for
        // them.
        if (slots.Count == 0 || blueprint.AbilitySlots.Count == 0) return Validated.Success<IReadOnlyList<BotSlot<AbilityDescription>>>([]);

        var (prefix, max) = (blueprint.BalancePrefix, blueprint.AbilitySlots.Max(slot => slot.Number));
        return slots.ReadAll(slot =>
        {
            var number = Int(slot, "number");
            var property = $"Preset.Tharn(id={prefix}).AbilitySlot[{number}]";
            // Slot 1 is refused because it holds the creature's own ability. Together with the
            // sequence check below, slots 2 and 3 pass, 2 and 4 fail for the hole, and 3 alone
            // fails for not starting from 2.
            return number < 2 || number > max
                ? Validated.Fail<BotSlot<AbilityDescription>>(property, $"Tharn ability slot number should be in range [2..{max}]")
                : Choose(slot.Elements("ability"), ability =>
                {
                    var type = new AbilityType(Text(ability, "id"));
                    var abilityProperty = $"{property}.Ability(id={type})";
                    return blueprint.Abilities.Find(type).TryGetValue(out var description)
                        ? CheckWeight(ability, abilityProperty, "Tharn ability").Map(_ => description)
                        : Validated.Fail<AbilityDescription>(
                            abilityProperty, "Tharn does not have definition of ability with specified id.");
                }).Map(choice => new BotSlot<AbilityDescription>(number, choice));
        }).FlatMap(parsed => CheckSequence(
            parsed.OrderBy(slot => slot.Number).ToList(),
            slot => slot.Number,
            2,
            $"Preset.Tharn(id={prefix}).AbilitySlots",
            "Bot ability slots definition"));
    }

    /// <summary>
    /// Keeps only the name of the strategy, once the catalog is known to have an item with that id.
    /// Where the draw yields no name, BotFactory leaves the creature's behaviour unset.
    /// </summary>
    private static Validated<OneOf<string>> ParseBehaviours(ITharnCatalog catalog, XElement tharn, string property) =>
        Choose(Entries(tharn, "behaviour", "option"), option =>
            CheckWeight(option, "Preset.DropTeam.Tharn.Behaviour.Weight", "Tharn behaviour").FlatMap(_ =>
            {
                var id = ItemBlueprintId.ValueOf(Text(option, "name"));
                return catalog.Raw.FindItemBlueprint(id).IsExists
                    ? Validated.Success(id.Value)
                    : Validated.Fail<string>($"{property}.Behaviour(name={id})", $"Can't find behaviour with id '{id}'");
            }));

    /// <summary>A choice among all the entries, by their weights.</summary>
    private static Validated<OneOf<T>> Choose<T>(IEnumerable<XElement> entries, Func<XElement, Validated<T>> parse) => entries
        .ReadAll(entry => parse(entry).Map(value => (Weight: Int(entry, "weight"), Value: value)))
        .Map(all =>
        {
            var choice = new OneOf<T>();
            // Weights are relative and needn't add up to anything: 1 and 3 are drawn in about a
            // quarter and three quarters of cases.
            foreach (var (weight, value) in all) choice.Add(weight, value);
            return choice;
        });

    /// <summary>
    /// Zero is allowed, and an entry without a weight counts as zero.
    /// </summary>
    private static Validated<int> CheckWeight(XElement entry, string property, string what) =>
        Validated.Success(Int(entry, "weight"))
            .And(weight => weight >= 0, property, $"{what} weight should be a non negative integer value");

    /// <summary>
    /// Expects the slots sorted by number, as both callers do.
    /// </summary>
    private static Validated<IReadOnlyList<T>> CheckSequence<T>(
        IReadOnlyList<T> slots, Func<T, int> number, int first, string property, string what)
    {
        if (slots.Count == 0 || number(slots[0]) != first) return Fail($"{what} should started from number {first}.");
        // Each number must equal first plus its index, so duplicates fail here as well: 1, 2, 2
        // breaks at index 2, where 3 is due, and is reported as a hole.
        return slots.Index().All(slot => number(slot.Item) == first + slot.Index)
            ? Validated.Success(slots)
            : Fail($"{what} can't contain holes.");

        Validated<IReadOnlyList<T>> Fail(string message) => Validated.Fail<IReadOnlyList<T>>(property, message);
    }

    /// <summary>
    /// A missing list reads like an empty one, so it is up to the caller whether the list is
    /// required.
    /// </summary>
    private static IEnumerable<XElement> Entries(XElement parent, string list, string entry) => parent.Element(list)?.Elements(entry) ?? [];

    /// <summary>
    /// A missing attribute gives 0, which the range checks then judge; text that is no integer
    /// throws.
    /// </summary>
    private static int Int(XElement element, string attribute) => (int?)element.Attribute(attribute) ?? 0;

    private static string Text(XElement element, string attribute) => (string?)element.Attribute(attribute)
        ?? throw new XmlException($"<{element.Name}> lacks '{attribute}'.");
}
