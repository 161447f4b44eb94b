using Tharn.Meta;

namespace Client.Lobby;

/// <summary>What a new creature carries.</summary>
public static class DefaultDetails
{
    /// <summary>The record of the detail in a slot; null where a new creature has nothing there.</summary>
    public static int? FindDefault<T>(this IEnumerable<DetailSlotBlueprint<T>> slots, int kind) where T : IDetailBlueprint =>
        slots.Where(slot => slot.SlotNumber == kind).SelectMany(slot => slot.Default).FirstOrDefault()?.DbId;
}
