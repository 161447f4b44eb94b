/*
 * Declares, field by field, how one level of an ability is read from its base and level
 * blueprints. AbilityDescription keeps the entries as a progression, and takes the values common
 * to the levels from the first.
 */
using Read = Nexarch.Domain.Model.Description.Attributes;

namespace Tharn.Meta;

/// <summary>An ability as it is while its creature has one certain level. What the level's blueprint lacks comes from the base.</summary>
[Tags("ability")]
public sealed class AbilityProgressionEntry : ProgressionEntryBase
{
    public readonly string Name = Read.CustomFromBase(@base => @base.Name);
    /// <summary>
    /// The progression's prefix doubles as the ability type under which the collection indexes it.
    /// </summary>
    public readonly AbilityType BalancePrefix = new(GetProgressionPrefix());
    public readonly ItemBlueprint BaseBlueprint = Read.CustomFromBase(@base => @base);
    public readonly ItemBlueprint LevelBlueprint = Read.CustomFromLevel(level => level);
    /// <summary>
    /// Built from both bundles, so that a reader can look up attributes that have no field here.
    /// </summary>
    public readonly IReadonlyBundle Attributes =
        Read.Custom<IReadonlyBundle>((@base, level) => new MergedAttributes(@base.Attributes, level.Attributes)).Value;
    public readonly int AbilityDbId = Read.Int("ability_db_id");
    public readonly Rarity Rarity = Read.Enum<Rarity>("ui/rarity");
    public readonly double GearScore = Read.Double("mm/gearscore");
    public readonly int Power = Read.Int("ui/power").Positive();
    public readonly int ViewOrder = Read.Int("ui/order");
    public readonly double UiDescStat1 = Read.Double("ui/desc_stat_01");
    public readonly double UiDescStat2 = Read.Double("ui/desc_stat_02");
    public readonly double UiDescStat3 = Read.Double("ui/desc_stat_03");
    /// <summary>
    /// Optional, unlike the three above: a blueprint may leave it out.
    /// </summary>
    public readonly Option<double> UiStatParam1 = Read.DoubleOpt("ui/stat_param_01");
    public readonly Option<double> UiStatParam2 = Read.DoubleOpt("ui/stat_param_02");
    public readonly Option<double> UiStatParam3 = Read.DoubleOpt("ui/stat_param_03");
    public readonly Option<double> UiStatParam4 = Read.DoubleOpt("ui/stat_param_04");
    public readonly Option<double> UiStatParam5 = Read.DoubleOpt("ui/stat_param_05");
    /// <summary>
    /// AbilityDescription passes on the first level's list, so strategies given at a later level
    /// don't reach the lock.
    /// </summary>
    public readonly IReadOnlyList<IUnlockStrategy<Ability>> UnlockStrategies = GetUnlockStrategies<Ability>();
}
