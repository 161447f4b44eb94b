/*
 * Sums up a perk in one record taken from the first level of its progression, so values that
 * differ on later levels have no effect here.
 */
namespace Tharn.Meta;

/// <summary>A trait that creatures can have.</summary>
public sealed record PerkDescription(ItemBlueprintId Id, int PerkDbId, PerkType PerkType, int ViewOrder)
{
    public static Validated<PerkDescription> Create(ICatalog catalog, PerkType perkType) =>
        catalog.CreateProgression<PerkBalanceEntry>(perkType.Value).Map(progression =>
        {
            var first = progression[progression.FirstLevel];
            return new PerkDescription(first.BaseBlueprint.Id, first.PerkDbId, first.BalancePrefix, first.ViewOrder);
        });
}
