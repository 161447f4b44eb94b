/*
 * Yields boolean properties worked out from authored events, conditions or values. The base class
 * calls Evaluate when it is switched on and when a watched source changes, and tells subscribers
 * of a change only if the result differs. The adapter with two events replaces that watching and
 * keeps its result in a field.
 */
using Engine;

namespace ReactiveBindings;

/// <summary>One event makes it true, another one false.</summary>
public sealed class BooleanByTriggerAdapter : PropertyAdapter<bool>
{
    [Authored]
    private EventBinding _falseEvent = new();

    [Authored]
    private EventBinding _trueEvent = new();

    /// <summary>
    /// The authored value is the start value. Nothing resets it when the adapter is switched off
    /// and on again.
    /// </summary>
    [Authored]
    private bool _state;

    protected override bool Evaluate() => _state;

    /// <summary>
    /// Does not call the base: the events set the state themselves instead of only asking for a new
    /// evaluation.
    /// </summary>
    protected override void Bind()
    {
        Lifetime.Retain(_falseEvent.BoundEvent?.Subscribe(() => Set(false)));
        Lifetime.Retain(_trueEvent.BoundEvent?.Subscribe(() => Set(true)));
    }

    private void Set(bool state)
    {
        // Set before OnChanged, which evaluates it. Repeating the same event tells nobody.
        _state = state;
        OnChanged();
    }
}

public sealed class ConditionAdapter : PropertyAdapter<bool>
{
    [Authored]
    private ConditionExpression _condition = new();

    protected override bool Evaluate() => _condition.Value;
}

public sealed class MultiConditionAdapter : PropertyAdapter<bool>
{
    [Authored]
    private ConditionsRule _rule;

    [Authored]
    private ConditionExpression[] _conditions = [];

    protected override bool Evaluate() => _rule.Passes(_conditions, static condition => condition.Value);
}

/// <summary>Whether two properties of the same type have the same value.</summary>
public sealed class EqualityAdapter : PropertyAdapter<bool>
{
    [Authored]
    private ValueBinding _first = new();

    [Authored]
    private ValueBinding _second = new();

    protected override bool Evaluate() => ValueBinding.HaveSameValue(_first, _second);
}

public sealed class NumericComparisonAdapter : PropertyAdapter<bool>
{
    public NumericBinding left = new();
    public NumericBinding right = new();
    public ComparisonOperator @operator = new();

    protected override bool Evaluate() => @operator.Holds(left.GetValueOrDefault(), right.GetValueOrDefault());
}
