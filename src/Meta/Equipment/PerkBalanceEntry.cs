/*
 * Reads one level of a perk's progression, taking the perk type from the progression's prefix and
 * BaseBlueprint from the base blueprint.
 */
namespace Tharn.Meta;

/// <summary>One level of a perk.</summary>
[Tags("perk")]
public sealed class PerkBalanceEntry : ProgressionEntryBase
{
    public readonly PerkType BalancePrefix = PerkType.ValueOf(GetProgressionPrefix());
    public readonly int PerkDbId = Attributes.Int("perk_db_id");
    public readonly int ViewOrder = Attributes.Int("ui/order");
    public readonly ItemBlueprint BaseBlueprint = Attributes.CustomFromBase(@base => @base);
}
