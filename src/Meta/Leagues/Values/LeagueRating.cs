/*
 * Keeps a rating and the change made to it as two types, since a rating may not be negative and an
 * impact may. The constructor throws on a negative number, while the plus operator clamps before
 * it calls the constructor: 10 with an impact of -25 gives 0. That sum is made in long, so a large
 * gain stops at int.MaxValue and does not wrap.
 */
namespace Tharn.Meta;

/// <summary>How good a player is; never below zero.</summary>
public readonly record struct LeagueRating : IComparable<LeagueRating>
{
    /// <summary>
    /// Left at the default of the struct, whose Value is 0 and so keeps the rule without the
    /// constructor.
    /// </summary>
    public static readonly LeagueRating Zero;

    public LeagueRating(int value)
    {
        Ensure.That(value >= 0, nameof(value), "League rating can't be less then 0.");
        Value = value;
    }

    public int Value { get; }

    public static Validated<Option<LeagueRating>> OptionalFrom(ItemBlueprint blueprint, BundlePath path) =>
        OptionalFrom(blueprint.Attributes, blueprint, path);

    /// <summary>
    /// An absent value counts as 0 in the check and passes as nothing. The check stands before the
    /// last Map because the constructor there throws on a negative number.
    /// </summary>
    public static Validated<Option<LeagueRating>> OptionalFrom(IReadonlyBundle attributes, IErrorLocation location, BundlePath path) =>
        Validate.ShouldHasOptIntAttr(attributes, path, location)
            .And(
                rating => rating.GetOrElse(0) >= 0,
                path.Value,
                $"League rating should be non negative integer value, but {attributes.GetOptional(path).GetOrElse(null)} was found",
                location)
            .Map(rating => rating.Map(value => new LeagueRating(value)));

    public int CompareTo(LeagueRating other) => Value.CompareTo(other.Value);

    /// <summary>A loss takes away no more than there is.</summary>
    public static LeagueRating operator +(LeagueRating rating, LeagueRatingImpact impact) =>
        new((int)Math.Clamp((long)rating.Value + impact.Value, 0, int.MaxValue));

    public static bool operator <(LeagueRating x, LeagueRating y) => x.Value < y.Value;

    public static bool operator >(LeagueRating x, LeagueRating y) => x.Value > y.Value;

    public static bool operator <=(LeagueRating x, LeagueRating y) => x.Value <= y.Value;

    public static bool operator >=(LeagueRating x, LeagueRating y) => x.Value >= y.Value;
}

/// <summary>How much a match changes a rating.</summary>
public readonly record struct LeagueRatingImpact(int Value)
{
    public static readonly LeagueRatingImpact Zero;

    /// <summary>
    /// Not clamped, so two losses add up to a larger one: -10 and -15 give -25.
    /// </summary>
    public static LeagueRatingImpact operator +(LeagueRatingImpact x, LeagueRatingImpact y) => new(x.Value + y.Value);
}
