using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Domain.Model.Description;

/// <summary>Which blueprint an attribute is read from.</summary>
public enum BlueprintAttributeSelectionStrategy
{
    /// <summary>The model's blueprint. A level of a progression inherits from the base blueprint what it does not set.</summary>
    Default = 0,

    /// <summary>The progression's base blueprint.</summary>
    Base = 1,

    /// <summary>The blueprint of the progression's level.</summary>
    Level = 2,
}

/// <summary>Base of the typed attributes; <see cref="Attributes"/> makes them.</summary>
public abstract class BlueprintAttribute
{
    private BlueprintAttributeSelectionStrategy _selectionStrategy;

    protected BlueprintAttribute(BundlePath name) => Name = name;

    protected BundlePath Name { get; }

    protected internal void ChangeBlueprintSelectionStrategy(BlueprintAttributeSelectionStrategy newStrategy)
    {
        if (_selectionStrategy != BlueprintAttributeSelectionStrategy.Default)
        {
            throw new NexarchException(
                "Blueprint selection strategy already changed "
                + $"from '{BlueprintAttributeSelectionStrategy.Default}' to '{_selectionStrategy}'");
        }

        _selectionStrategy = newStrategy;
    }

    protected ItemBlueprint GetBlueprint()
    {
        var context = BlueprintParseContext.Current;
        return _selectionStrategy switch
        {
            BlueprintAttributeSelectionStrategy.Base => context.RequireBaseBlueprint(),
            BlueprintAttributeSelectionStrategy.Level => context.RequireLevelBlueprint(),
            _ when context.Blueprint is { } blueprint => blueprint,
            _ when context.RequireLevelBlueprint() is var level && level.Attributes.GetOptional(Name).IsExists => level,
            _ => context.BaseBlueprint.GetOrElse(context.LevelBlueprint)!,
        };
    }
}

/// <summary>
/// One attribute that the constructor of a catalog model wants. Assign it to a field of the value's type: that reads the attribute from
/// the blueprint being parsed. A bad attribute gives the type's default and an error, and the constructor goes on to the next one.
/// </summary>
public abstract class BlueprintAttribute<T>(BundlePath name, Option<T> defaultValue) : BlueprintAttribute(name)
{
    private List<Func<ItemBlueprint, T, Validated<T>>>? _validators;

    protected Option<T> DefaultValue { get; } = defaultValue;

    /// <summary>Validators run in the order of their adding, each on the value that the one before it returned.</summary>
    public void AddValidator(Func<ItemBlueprint, T, Validated<T>> validator) => (_validators ??= []).Add(validator);

    public static implicit operator T(BlueprintAttribute<T> attribute) => attribute.Convert();

    protected virtual T Convert()
    {
        var blueprint = GetBlueprint();
        return ValidateValue(blueprint, Read(blueprint));
    }

    protected abstract Validated<T> Read(ItemBlueprint blueprint);

    protected bool IsAbsent(ItemBlueprint blueprint) => blueprint.Attributes.GetOptional(Name).IsEmpty;

    protected T ValidateValue(ItemBlueprint blueprint, Validated<T> validated)
    {
        foreach (var validator in _validators ?? []) validated = validated.FlatMap(value => validator(blueprint, value));

        return BlueprintParseContext.Current.Accept(validated);
    }

    protected void Demand(Func<T, bool> condition, string message) => AddValidator(
        (blueprint, value) => condition(value) ? Validated.Success(value) : Validated.Fail<T>(Name.Value, message, blueprint));
}

/// <summary>Choose the blueprint of an attribute.</summary>
public static class BlueprintAttributeCompanion
{
    public static T FromBase<T>(this T attribute)
        where T : BlueprintAttribute => From(attribute, BlueprintAttributeSelectionStrategy.Base);

    public static T FromLevel<T>(this T attribute)
        where T : BlueprintAttribute => From(attribute, BlueprintAttributeSelectionStrategy.Level);

    private static T From<T>(T attribute, BlueprintAttributeSelectionStrategy strategy)
        where T : BlueprintAttribute
    {
        attribute.ChangeBlueprintSelectionStrategy(strategy);
        return attribute;
    }
}
