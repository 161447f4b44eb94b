/*
 * Builds the list of tutorial steps from the catalog's items and answers questions about them by
 * id. Create reads the steps and the retry period under one protector, so errors from both end in
 * the same Validated result. Tutorial relies on it to refuse unknown steps, to list unfinished
 * ones and to choose what a reset removes.
 */
using System.Globalization;

namespace Tharn.Meta;

/// <summary>The tutorial's steps, and after how long an absence players are asked whether they want it again.</summary>
public sealed class TutorialConfig(IEnumerable<TutorialStep> steps, TimeSpan retryTutorialNotificationPeriod)
{
    /// <summary>
    /// Gives lookup by id and still keeps the steps in the order they came. Two steps with the same
    /// id make the constructor throw.
    /// </summary>
    private readonly OrderedDictionary<TutorialStepId, TutorialStep> _steps =
        new(steps.Select(step => KeyValuePair.Create(step.Id, step)));

    public IReadOnlyCollection<TutorialStep> Steps => _steps.Values;

    public TimeSpan RetryTutorialNotificationPeriod { get; } = retryTutorialNotificationPeriod;

    /// <summary>
    /// The empty list stands in when Strip yields null, as the constructor needs a sequence. The
    /// retry period is in seconds, so 3600 means an hour; without the setting it is 90 days.
    /// </summary>
    public static Validated<TutorialConfig> Create(ICatalog catalog) => Protected.Result(protector => new TutorialConfig(
        protector.Strip(catalog.FindItemBlueprints("tutor_step").ReadAll(CreateTutorialStep)) ?? [],
        protector.Strip(catalog.OptIntSetting("tutor_retry_period_sec"))
            .Map(seconds => TimeSpan.FromSeconds(seconds))
            .GetOrElse(TimeSpan.FromDays(90))));

    public bool HasStep(TutorialStepId id) => _steps.ContainsKey(id);

    /// <summary>Steps that the catalog has no more are always reset.</summary>
    public bool AllowReset(TutorialStepId id) => !_steps.TryGetValue(id, out var step) || step.AllowReset;

    /// <summary>
    /// The item's own id becomes the step's id, the one under which Tutorial stores progress. Delay
    /// and duration are in milliseconds, unlike the retry period: 1500 is a second and a half. The
    /// numbers are asked for without a fallback, while both flags may be left out; case doesn't
    /// matter in them, so "Yes" is true, but "1" fails.
    /// </summary>
    private static Validated<TutorialStep> CreateTutorialStep(ItemBlueprint item) => Validated.From(
        ParseBoolAttribute(item, "enabled"),
        Validate.ShouldHasIntAttr(item, "priority"),
        Validate.ShouldHasIntAttr(item, "attempts"),
        Validate.ShouldHasIntAttr(item, "min_battle_count"),
        Validate.ShouldHasIntAttr(item, "delay"),
        Validate.ShouldHasIntAttr(item, "duration"),
        ParseBoolAttribute(item, "reset"),
        (enabled, priority, attempts, minBattleCount, delay, duration, reset) => new TutorialStep(
            new TutorialStepId(item.Id.Value),
            enabled,
            priority,
            attempts,
            minBattleCount,
            TimeSpan.FromMilliseconds(delay),
            TimeSpan.FromMilliseconds(duration),
            reset));

    /// <summary>These flags are texts, and an absent one is set.</summary>
    private static Validated<bool> ParseBoolAttribute(ItemBlueprint item, BundlePath name) =>
        item.Attributes.GetString(name, "true").ToLower(CultureInfo.InvariantCulture) switch
        {
            "yes" or "true" or "y" => Validated.Success(true),
            "no" or "false" or "n" => Validated.Success(false),
            _ => Validated.Fail<bool>(
                name.Value, $"Property '{name}' can assign only one of: 'y', 'yes', 'true', 'n', 'no', 'false'.", item),
        };
}
