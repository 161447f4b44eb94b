namespace Tharn.Meta;

/// <summary>
/// A creature's place for a detail. The creature's item names the detail's item, as "weapon_slot_2" for example; a slot that was filled
/// once is never empty again. While the catalog doesn't know what is in it, another detail stands in.
/// </summary>
public sealed class DetailSlot<TBlueprint>(
    DetailSlotBlueprint<TBlueprint> blueprint,
    ItemUnion tharnItem,
    string attributeName,
    Func<ItemId, Option<Detail<TBlueprint>>> findDetail)
    where TBlueprint : IDetailBlueprint
{
    private static readonly BundlePath StandInAttr = "stand_in";

    private readonly BundlePath _installedItemAttr = $"{attributeName}_{blueprint.SlotNumber}";

    public DetailSlotBlueprint<TBlueprint> Blueprint => blueprint;

    public int SlotNumber => blueprint.SlotNumber;

    public bool IsDetailInstalled => TryGetDetail().IsExists;

    public Detail<TBlueprint> Detail
    {
        get => TryGetDetail().GetOrThrow(() => new TharnException(
            $"Detail slot has no installed detail: tharn ItemId={tharnItem.Id}, slot={SlotNumber}"));
        set
        {
            CheckSlot(value);
            tharnItem.Attributes.Set(_installedItemAttr, value.Id.Value);
            tharnItem.Attributes.Remove(_installedItemAttr + StandInAttr);
        }
    }

    public Option<Detail<TBlueprint>> TryGetDetail()
    {
        var installed = Find(_installedItemAttr);
        return installed.IsExists || tharnItem.Attributes.GetOptional(_installedItemAttr).IsEmpty
            ? installed
            : Find(_installedItemAttr + StandInAttr);
    }

    /// <summary>Fills a slot that has nothing to show. What the player had there is back as soon as the catalog knows it again.</summary>
    public void Fill(Detail<TBlueprint> detail)
    {
        CheckSlot(detail);
        var isTaken = tharnItem.Attributes.GetOptional(_installedItemAttr).IsExists;
        tharnItem.Attributes.Set(isTaken ? _installedItemAttr + StandInAttr : _installedItemAttr, detail.Id.Value);
    }

    private Option<Detail<TBlueprint>> Find(BundlePath path) =>
        tharnItem.Attributes.GetIntOptional(path).FlatMap(id => findDetail(ItemId.ValueOf(id)));

    private void CheckSlot(Detail<TBlueprint> detail)
    {
        if (detail.Blueprint.Slot != SlotNumber) throw new TharnException("Installing detail in wrong slot number");
    }
}
