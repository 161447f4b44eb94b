using System.Globalization;
using Client.Texts;

namespace ReactiveBindings;

/// <summary>Names a property of any type that has a value.</summary>
public class ValueBinding : Binding
{
    public ValueBinding()
    {
    }

    private protected ValueBinding(PropertyType type) : base(type)
    {
    }

    /// <summary>Null without a property, and for events and collections.</summary>
    public virtual object? BoxedValue => LookupProperty() switch
    {
        IProperty<string> text => text.Value,
        IProperty<int> integer => integer.Value,
        IProperty<float> number => number.Value,
        IProperty<bool> truth => truth.Value,
        _ => null,
    };

    /// <summary>The value as the interface writes it.</summary>
    public string Text => BoxedValue switch
    {
        int amount => NumericFormatExtension.Format(amount),
        var value => Convert.ToString(value, CultureInfo.CurrentCulture) ?? "",
    };

    /// <summary>Both have a property of the same type, with the same value.</summary>
    public static bool HaveSameValue(ValueBinding? first, ValueBinding? second) =>
        (first?.LookupProperty(), second?.LookupProperty()) switch
        {
            (IProperty<string> a, IProperty<string> b) => Comparison.String.Equals(a.Value, b.Value),
            (IProperty<int> a, IProperty<int> b) => a.Value == b.Value,
            (IProperty<float> a, IProperty<float> b) => Comparison.Float.Equals(a.Value, b.Value),
            (IProperty<bool> a, IProperty<bool> b) => a.Value == b.Value,
            _ => false,
        };
}

/// <summary>Names a property of one type, with a value for when it is not there.</summary>
public abstract class ValueBinding<T> : ValueBinding
{
    public T? fallback;

    private protected ValueBinding(PropertyType type) : base(type)
    {
    }

    public IProperty<T>? BoundProperty => LookupProperty() as IProperty<T>;

    public override object? BoxedValue => GetValueOrDefault();

    public T? GetValueOrDefault() => BoundProperty is { } property ? property.Value : fallback;
}

public sealed class BooleanBinding() : ValueBinding<bool>(PropertyType.Boolean);

public sealed class IntegerBinding() : ValueBinding<int>(PropertyType.Integer);

public sealed class FloatBinding() : ValueBinding<float>(PropertyType.Float);

public sealed class StringBinding() : ValueBinding<string>(PropertyType.String);

/// <summary>Reads any property as a number: texts that hold one, truth values as 1 and 0, collections as their length.</summary>
public sealed class NumericBinding : ValueBinding
{
    public float fallback;

    public override object BoxedValue => GetValueOrDefault();

    public float GetValueOrDefault() => LookupProperty() switch
    {
        IProperty<bool> truth => truth.Value ? 1 : 0,
        IProperty<int> integer => integer.Value,
        IProperty<float> number => number.Value,
        IProperty<string> text => float.TryParse(text.Value, out var number) ? number : fallback,
        ICollection collection => collection.Length,
        _ => fallback,
    };
}
