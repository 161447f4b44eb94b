/*
 * Reads the marketing milestones from the catalog: a time limit and purchase counts from its
 * settings, and damage milestones from the blueprints that carry a tag. The parts are checked one
 * by one, and their values are stripped out inside Protected.Result, so the caller gets a single
 * validated whole.
 */
namespace Tharn.Meta;

/// <summary>What the marketing service wants to hear of young accounts: milestones of damage, and of creatures owned.</summary>
public sealed record MarketingAnalyticsConfig(
    TimeSpan TimeLimit, IReadOnlyList<int> TharnPurchaseEvents, IReadOnlyCollection<MarketingAnalyticsDamageEventConfig> Events)
{
    /// <summary>
    /// The highest numbered purchase attribute that is read; one numbered 51 would be passed over.
    /// </summary>
    private const int MaxPurchaseEvents = 50;

    /// <summary>
    /// Purchase attributes are optional and missing ones drop out: with only numbers 1 and 3 set,
    /// the list has two entries, so a position in it does not tell the attribute's number.
    /// </summary>
    public static Validated<MarketingAnalyticsConfig> CreateFrom(ICatalog catalog) => Protected.Result(protector =>
        new MarketingAnalyticsConfig(
            protector.Strip(ValidationUtils.ShouldHasTimeSpanAttr(
                catalog.Settings, "marketing_analytics/time_limit", Settings.ErrorLocation, TimeSpan.Zero)),
            [
                .. Enumerable.Range(1, MaxPurchaseEvents)
                    .Select(number => catalog.Settings.GetIntOptional($"marketing_analytics/tharn_purchase_{number}"))
                    .Flat(),
            ],
            protector.Strip(MarketingAnalyticsDamageEventConfig.CollectFrom(catalog))));
}

/// <summary>One milestone of damage.</summary>
public sealed record MarketingAnalyticsDamageEventConfig(string EventName, int Value)
{
    private static readonly Tag Tag = "marketing_analytic_damage";

    public static Validated<IReadOnlyCollection<MarketingAnalyticsDamageEventConfig>> CollectFrom(ICatalog catalog) =>
        Protected.Result<IReadOnlyCollection<MarketingAnalyticsDamageEventConfig>>(
            protector => [.. catalog.FindItemBlueprints(Tag).Select(blueprint => protector.Strip(Create(blueprint)))]);

    /// <summary>
    /// Both attributes are required, and the lambda takes them in the order of the checks.
    /// </summary>
    public static Validated<MarketingAnalyticsDamageEventConfig> Create(ItemBlueprint blueprint) => Validated.From(
        Validate.ShouldHasStringAttr(blueprint.Attributes, "event_name", Settings.ErrorLocation),
        Validate.ShouldHasIntAttr(blueprint.Attributes, "value", Settings.ErrorLocation),
        (name, value) => new MarketingAnalyticsDamageEventConfig(name, value));
}
