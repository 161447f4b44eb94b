using System.Reflection;
using VX.Common.Engine.Attributes;
using VX.Common.Utils;

namespace VX.QualityManager.Attributes;

/// <summary>
/// Marks a property that an editor of the configuration shows with a control of its own. For plain numbers there are the sliders of
/// <see cref="CustomViewAttribute"/>; these know the manager, whose presets and levels a property names.
/// </summary>
public abstract class CustomPropertyViewAttribute : CustomViewAttribute
{
    public virtual void Initialize(PropertyInfo propertyInfo, object instance, QualityManager qualityManager) =>
        Initialize(ValueContainer.Create(instance, propertyInfo), qualityManager);
}

/// <summary>
/// Finds what a property names once, when an editor opens it: whatever is moved or renamed meanwhile, it goes on meaning the same.
/// </summary>
public abstract class NamingViewAttribute<TNamed> : CustomPropertyViewAttribute where TNamed : class
{
    private TNamed? _named;

    /// <summary>The number or the name that the property should hold now.</summary>
    public new object? Value => _named is null ? base.Value : Describe(_named);

    protected QualityManager Manager => (QualityManager)Context!;

    protected TNamed? Named
    {
        get => _named;
        set => (_named, base.Value) = (value, Describe(value));
    }

    public override void Initialize(ValueContainer valueContainer, object? context)
    {
        base.Initialize(valueContainer, context);
        _named = Find(base.Value);
    }

    protected abstract TNamed? Find(object? value);

    protected abstract object Describe(TNamed? named);
}

/// <summary>A property that holds the place of a preset.</summary>
public sealed class PresetIndexViewAttribute : NamingViewAttribute<Preset>
{
    public Preset? Preset { get => Named; set => Named = value; }

    protected override Preset? Find(object? value) => Manager.Presets.ElementAtOrDefault((int)value!);

    protected override object Describe(Preset? named) => Manager.Presets.ToList().IndexOf(named!);
}

/// <summary>A property that holds the name of a preset.</summary>
public sealed class PresetNameViewAttribute : NamingViewAttribute<Preset>
{
    public Preset? Preset { get => Named; set => Named = value; }

    protected override Preset? Find(object? value) => Manager.Presets.FirstOrDefault(preset => preset.Name == (string?)value);

    protected override object Describe(Preset? named) => named?.Name ?? "";
}

/// <summary>A property that holds the place of a level among those of its kind.</summary>
public sealed class QualitySettingIndexViewAttribute(Type qualitySettingType) : NamingViewAttribute<QualitySetting>
{
    public IReadOnlyList<QualitySetting> Settings => Manager.SettingsMap.GetValueOrDefault(qualitySettingType) ?? [];

    public QualitySetting? Setting { get => Named; set => Named = value; }

    protected override QualitySetting? Find(object? value) => Settings.ElementAtOrDefault((int)value!);

    protected override object Describe(QualitySetting? named) => Settings.ToList().IndexOf(named!);
}

/// <summary>A property that holds the name of a level.</summary>
public sealed class QualitySettingNameViewAttribute(Type qualitySettingType) : NamingViewAttribute<QualitySetting>
{
    public QualitySetting? Setting { get => Named; set => Named = value; }

    protected override QualitySetting? Find(object? value) =>
        Manager.SettingsMap.GetValueOrDefault(qualitySettingType)?.FirstOrDefault(level => level.Name == (string?)value);

    protected override object Describe(QualitySetting? named) => named?.Name ?? "";
}
