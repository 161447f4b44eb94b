namespace Tharn.Meta;

/// <summary>
/// A creature's place for a detail. The creature's item names the detail's item, as "weapon_slot_2" for example; a slot that was filled
/// once is never empty again.
/// </summary>
public sealed class DetailSlot<TBlueprint>(
    DetailSlotBlueprint<TBlueprint> blueprint, ItemUnion tharnItem, string attributeName, Func<ItemId, Detail<TBlueprint>> getDetail)
    where TBlueprint : IDetailBlueprint
{
    private readonly BundlePath _installedItemAttr = $"{attributeName}_{blueprint.SlotNumber}";

    public DetailSlotBlueprint<TBlueprint> Blueprint => blueprint;

    public int SlotNumber => blueprint.SlotNumber;

    public bool IsDetailInstalled => tharnItem.Attributes.GetOptional(_installedItemAttr).IsExists;

    public Detail<TBlueprint> Detail
    {
        get => TryGetDetail().GetOrThrow(() => new TharnException(
            $"Detail slot has no installed detail: tharn ItemId={tharnItem.Id}, slot={SlotNumber}"));
        set
        {
            if (value.Blueprint.Slot != SlotNumber) throw new TharnException("Installing detail in wrong slot number");

            tharnItem.Attributes.Set(_installedItemAttr, value.Id.Value);
        }
    }

    public Option<Detail<TBlueprint>> TryGetDetail() =>
        tharnItem.Attributes.GetIntOptional(_installedItemAttr).Map(id => getDetail(ItemId.ValueOf(id)));
}
