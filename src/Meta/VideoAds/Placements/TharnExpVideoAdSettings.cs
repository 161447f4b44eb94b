/*
 * Reads the five settings of the training video into one object that is complete or absent. Create
 * gives a success without settings where the catalog has none of them; as soon as one is there,
 * the whole set is read, and a value out of range is a failure. Only the toggle has a default, by
 * which views count among all videos too.
 */
namespace Tharn.Meta;

/// <summary>What the catalog says of the video that trains a creature; a catalog without any of its settings has none.</summary>
public sealed class TharnExpVideoAdSettings
{
    private static readonly BundlePath ViewLimitPath = "ad/exp/view_limit";
    private static readonly BundlePath GlobalLimitTogglePath = "ad/exp/global_limit_toggle";
    private static readonly BundlePath ExpAmountPath = "ad/exp/exp_value";
    private static readonly BundlePath TimerPath = "ad/exp/timer";
    private static readonly BundlePath PlacementPath = "ad/exp/placement";

    /// <summary>
    /// Zero passes the check in Create, and the limit is then reached before the first video, as 0
    /// views are already enough.
    /// </summary>
    public required int ViewLimit { get; init; }

    public required bool LimitAffectsByGlobalLimit { get; init; }

    public required TimeSpan ViewLimitResetTime { get; init; }

    public required string Placement { get; init; }

    /// <summary>
    /// Create accepts only amounts above zero, so a counted view can't give nothing or take
    /// experience away.
    /// </summary>
    public required int ExpAmount { get; init; }

    public static Validated<Option<TharnExpVideoAdSettings>> Create(ICatalog catalog)
    {
        BundlePath[] all = [ViewLimitPath, GlobalLimitTogglePath, ExpAmountPath, TimerPath, PlacementPath];
        if (all.All(path => catalog.Settings.GetOptional(path).IsEmpty)) return Validated.Success(Option.None<TharnExpVideoAdSettings>());
        return Protected.Result(protector => Option.Some(new TharnExpVideoAdSettings
        {
            ViewLimit = protector.Strip(catalog.IntSetting(ViewLimitPath)
                .FlatMap(limit => ValidationUtils.NotNegative(limit, ViewLimitPath.Value, Settings.ErrorLocation))),
            LimitAffectsByGlobalLimit = protector.Strip(catalog.BoolSetting(GlobalLimitTogglePath, true)),
            ViewLimitResetTime = protector.Strip(catalog.DurationSetting(TimerPath)),
            Placement = protector.Strip(catalog.TextSetting(PlacementPath)),
            ExpAmount = protector.Strip(catalog.IntSetting(ExpAmountPath)
                .FlatMap(amount => ValidationUtils.Positive(amount, ExpAmountPath.Value, Settings.ErrorLocation))),
        }));
    }
}
