namespace VX.QualityManager;

/// <summary>
/// One level of one kind of quality. A class is a kind, its objects are the levels; the same object stands in all presets that use this
/// level.
/// </summary>
public abstract class QualitySetting
{
    public string Name { get; init; } = "";

    public virtual void Apply()
    {
    }
}

/// <summary>A setting that may be changed alone, one level at a time.</summary>
public abstract class FlexibleQualitySetting : QualitySetting
{
    public virtual bool CanBeSwitchedTo(FlexibleQualitySetting newSetting) => true;
}

/// <inheritdoc cref="FlexibleQualitySetting"/>
public abstract class FlexibleQualitySetting<TSetting> : FlexibleQualitySetting
    where TSetting : FlexibleQualitySetting<TSetting>
{
    public sealed override bool CanBeSwitchedTo(FlexibleQualitySetting newSetting) => CanBeSwitchedTo(newSetting as TSetting);

    /// <param name="newSetting">Null for one of another kind.</param>
    public virtual bool CanBeSwitchedTo(TSetting? newSetting) => true;
}
