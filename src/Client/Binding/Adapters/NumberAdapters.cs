using System.Globalization;
using Engine;

namespace ReactiveBindings;

public sealed class CollectionSizeAdapter : PropertyAdapter<int>
{
    [Authored]
    private CollectionBinding _collection = new();

    protected override int Evaluate() => _collection.BoundCollection?.Length ?? 0;
}

public sealed class IntegerRoundAdapter : PropertyAdapter<int>
{
    [Authored]
    private RoundingMethod _roundingMethod;

    [Authored]
    private FloatBinding _source = new();

    protected override int Evaluate()
    {
        var value = _source.GetValueOrDefault();
        return Numbers.ToInt32(_roundingMethod switch
        {
            RoundingMethod.Ceil => MathF.Ceiling(value),
            RoundingMethod.Floor => MathF.Floor(value),
            _ => MathF.Round(value),
        });
    }

    public enum RoundingMethod
    {
        /// <summary>Halves go to the even neighbour.</summary>
        Round,

        Ceil,
        Floor,
    }
}

/// <summary>Shows a place that is counted from 0 as people count it.</summary>
public sealed class IntegerIncrementAdapter : PropertyAdapter<int>
{
    [Authored]
    private IntegerBinding _source = new();

    protected override int Evaluate() => _source.GetValueOrDefault() + 1;
}

public sealed class ToIntegerAdapter : PropertyAdapter<int>
{
    [Authored]
    private ValueBinding _source = new();

    protected override int Evaluate() => _source.LookupProperty() is IProperty<int> integer ? integer.Value
        : Numbers.ToInt32(ToFloatAdapter.Convert(_source));
}

public sealed class ToFloatAdapter : PropertyAdapter<float>
{
    [Authored]
    private ValueBinding _source = new();

    /// <summary>0 where it is no number.</summary>
    internal static float Convert(ValueBinding source) => source.LookupProperty() switch
    {
        IProperty<bool> truth => truth.Value ? 1 : 0,
        IProperty<int> integer => integer.Value,
        IProperty<float> number => number.Value,
        IProperty<string> text =>
            float.TryParse(text.Value, NumberStyles.Number, CultureInfo.InvariantCulture, out var number) ? number : 0,
        _ => 0,
    };

    protected override float Evaluate() => Convert(_source);
}

/// <summary>Reckons with several properties, from the first to the last.</summary>
public sealed class NumericOperationAdapter : PropertyAdapter<float>
{
    public Operation operation;
    public NumericBinding[] operands = [];

    protected override float Evaluate()
    {
        if (operands.Length == 0) return 0;
        var result = operands[0].GetValueOrDefault();
        foreach (var operand in operands.AsSpan(1))
        {
            var next = operand.GetValueOrDefault();
            result = operation switch
            {
                Operation.Multiplication => result * next,
                Operation.Subtraction => result - next,
                Operation.Division => result / next,
                _ => result + next,
            };
        }

        return result;
    }

    public enum Operation
    {
        Sum,
        Multiplication,
        Subtraction,
        Division,
    }
}
