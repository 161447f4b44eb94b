namespace Tharn.Meta;

/// <summary>A creature's numbered place for a detail, with all details that fit it.</summary>
public sealed record DetailSlotBlueprint<T>(int SlotNumber, IReadOnlyCollection<T> Details, bool IsComingSoon)
    where T : IDetailBlueprint
{
    /// <summary>What new creatures carry here.</summary>
    public Option<T> Default => Details.Where(detail => detail.Default).FirstOption();
}
