namespace Tharn.Meta;

/// <summary>What a bot may bring to a match: for each slot of its team a choice of creatures, each with a choice of equipment.</summary>
public sealed class BotPreset
{
    /// <summary>A hole or a slot that comes twice is the caller's mistake.</summary>
    public BotPreset(IEnumerable<BotDropTeamSlot> dropTeam)
    {
        var slots = dropTeam.OrderBy(slot => slot.Number).ToList();
        foreach (var (index, slot) in slots.Index())
        {
            Ensure.That(slot.Number is >= 1 and <= 5, nameof(dropTeam), "Slot number should be in range [1 .. 5]");
            Ensure.That(
                index == 0 || slots[index - 1].Number != slot.Number,
                nameof(dropTeam),
                $"Bot drop team slot duplicate was found (slot_number={slot.Number})");
        }

        DropTeam = slots;
    }

    public IReadOnlyList<BotDropTeamSlot> DropTeam { get; }
}

public sealed record BotDropTeamSlot(int Number, OneOf<BotTharn> Tharn);

/// <summary>A creature for bots. Slots that the preset doesn't mention are null and stay as they are.</summary>
/// <param name="AbilitySlots">From slot 2 on; slot 1 has the creature's own ability.</param>
/// <param name="Behaviour">Names of strategies.</param>
public sealed record BotTharn(
    TharnBlueprint Tharn,
    int Level,
    BotSlot<WeaponDetailBlueprint>?[] WeaponSlots,
    BotSlot<ArmorDetailBlueprint>?[] ArmorSlots,
    IReadOnlyList<BotSlot<AbilityDescription>> AbilitySlots,
    OneOf<string> Behaviour);

/// <summary>A slot of a bot's creature with all that may be in it.</summary>
public sealed record BotSlot<T>(int Number, OneOf<T> Choice);
