/*
 * Reads the four values from a blueprint's "stats/" attributes, STAGE1 for the first ability and
 * STAGE2 for the second; the checks must stay in the order of the lambda's parameters, as a swap
 * of two doubles would still compile.
 */
namespace Tharn.Meta;

/// <summary>The four numbers that a creature's card shows of its native ability.</summary>
public sealed record AbilityStats(
    double FirstAbilityValue1, double FirstAbilityValue2, double SecondAbilityValue1, double SecondAbilityValue2)
{
    public static Validated<AbilityStats> CreateFrom(ItemBlueprint blueprint) => Validated.From(
        Validate.ShouldHasDoubleAttr(blueprint, "stats/THARNABILITY_STAGE1_1"),
        Validate.ShouldHasDoubleAttr(blueprint, "stats/THARNABILITY_STAGE1_2"),
        Validate.ShouldHasDoubleAttr(blueprint, "stats/THARNABILITY_STAGE2_1"),
        Validate.ShouldHasDoubleAttr(blueprint, "stats/THARNABILITY_STAGE2_2"),
        (first1, first2, second1, second2) => new AbilityStats(first1, first2, second1, second2));
}
