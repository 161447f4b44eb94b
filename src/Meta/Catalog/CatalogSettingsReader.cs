namespace Tharn.Meta;

/// <summary>Reads the catalog's game-wide settings one by one; what is wrong with them is reported at "Settings".</summary>
internal static class CatalogSettingsReader
{
    public static Validated<int> IntSetting(this ICatalog catalog, BundlePath path) =>
        Validate.ShouldHasIntAttr(catalog.Settings, path, Settings.ErrorLocation);

    public static Validated<int> IntSetting(this ICatalog catalog, BundlePath path, int defaultValue) =>
        Validate.ShouldHasIntAttr(catalog.Settings, path, defaultValue, Settings.ErrorLocation);

    public static Validated<Option<int>> OptIntSetting(this ICatalog catalog, BundlePath path) =>
        Validate.ShouldHasOptIntAttr(catalog.Settings, path, Settings.ErrorLocation);

    public static Validated<bool> BoolSetting(this ICatalog catalog, BundlePath path, bool defaultValue) =>
        Validate.ShouldHasBoolAttr(catalog.Settings, path, Settings.ErrorLocation, defaultValue);

    public static Validated<string> TextSetting(this ICatalog catalog, BundlePath path) =>
        Validate.ShouldHasStringAttr(catalog.Settings, path, Settings.ErrorLocation);

    public static Validated<Option<string>> OptTextSetting(this ICatalog catalog, BundlePath path) =>
        Validate.ShouldHasOptStringAttr(catalog.Settings, path, Settings.ErrorLocation);

    public static Validated<TimeSpan> DurationSetting(this ICatalog catalog, BundlePath path) =>
        ValidationUtils.ShouldHasTimeSpanAttr(catalog.Settings, path, Settings.ErrorLocation);

    public static Validated<TimeSpan> DurationSetting(this ICatalog catalog, BundlePath path, TimeSpan defaultValue) =>
        Validate.ShouldHasOptTimeSpanAttr(catalog.Settings, path, Settings.ErrorLocation).Map(value => value.GetOrElse(defaultValue));

    /// <summary>A count without a limit is written as a negative number.</summary>
    public static Validated<Option<int>> LimitSetting(this ICatalog catalog, BundlePath path) =>
        catalog.IntSetting(path, 0).Map(limit => limit < 0 ? default : Option.Some(limit));

    /// <summary>The values that a setting has for groups of an experiment, under its own name, "_" and the group's.</summary>
    public static IEnumerable<(ExperimentGroup Group, BundlePath Path)> GroupSettings(BundlePath path) =>
        Enum.GetValues<ExperimentGroup>().Select(group => (group, (BundlePath)$"{path}_{group}"));
}
