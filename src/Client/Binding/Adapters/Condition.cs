using Engine;

namespace ReactiveBindings;

public enum ConditionType
{
    Equals,
    Greater,
    Less,
}

/// <summary>How several conditions make one answer.</summary>
public enum ConditionsRule
{
    AllTrue,
    AnyTrue,
    AllFalse,
}

public sealed class ComparisonOperator
{
    public ConditionType condition;
    public bool inverse;

    public bool Holds(float left, float right) => inverse != condition switch
    {
        ConditionType.Greater => left > right,
        ConditionType.Less => left < right,
        _ => Comparison.Float.Equals(left, right),
    };
}

/// <summary>A test of a property. Truth values stand for themselves, texts can only be equal, and events and lists never pass.</summary>
public sealed class Condition
{
    public bool inverse;
    public ConditionType condition;

    [Authored]
    private int _int;

    [Authored]
    private float _float;

    [Authored]
    private string? _string;

    public bool Match(IReactive? reactive) => reactive switch
    {
        IProperty<bool> truth => truth.Value != inverse,
        IProperty<int> integer => Compare(integer.Value.CompareTo(_int)) != inverse,
        IProperty<float> number => Compare(Comparison.Float.Equals(number.Value, _float) ? 0 : number.Value.CompareTo(_float)) != inverse,
        IProperty<string> text => (condition == ConditionType.Equals && text.Value == _string) != inverse,
        _ => false,
    };

    /// <summary>A property that is not of the type fails the test, which <see cref="inverse"/> turns round.</summary>
    public bool Match(IReactive? reactive, PropertyType type) => (type, reactive) switch
    {
        (PropertyType.Boolean, IProperty<bool>) or (PropertyType.Integer, IProperty<int>) or (PropertyType.Float, IProperty<float>)
            or (PropertyType.String, IProperty<string>) => Match(reactive),
        (PropertyType.Boolean or PropertyType.Integer or PropertyType.Float or PropertyType.String, _) => inverse,
        _ => false,
    };

    private bool Compare(int order) => condition switch
    {
        ConditionType.Greater => order > 0,
        ConditionType.Less => order < 0,
        _ => order == 0,
    };
}

/// <summary>A test with the property that it is about.</summary>
public sealed class ConditionExpression : ValueExpression<bool>
{
    [Authored]
    private ValueBinding _source = new();

    [Authored]
    private Condition _condition = new();

    /// <summary>False without a property.</summary>
    public override bool Value => _source.LookupProperty() is { } property && _condition.Match(property, _source.PropertyType);

    protected override void Bind() => Lifetime.Retain(_source.LookupProperty(), this);
}

internal static class ConditionsRuleExtensions
{
    public static bool Passes<T>(this ConditionsRule rule, T[] conditions, Predicate<T> holds) => rule switch
    {
        ConditionsRule.AllTrue => Array.TrueForAll(conditions, holds),
        ConditionsRule.AnyTrue => Array.Exists(conditions, holds),
        _ => !Array.Exists(conditions, holds),
    };
}
