namespace Tharn.Meta;

/// <summary>How the number that a counter script gives now joins the one that a quest has stored.</summary>
public sealed class CounterFamily
{
    /// <summary>For scripts that tell what just happened.</summary>
    public static readonly CounterFamily Sum = new("sum", (current, next) => unchecked(current + next));

    /// <summary>For scripts that tell how much there is.</summary>
    public static readonly CounterFamily Max = new("max", Math.Max);

    private readonly string _value;
    private readonly Func<int, int, int> _merge;

    private CounterFamily(string value, Func<int, int, int> merge) => (_value, _merge) = (value, merge);

    /// <summary>Letter case counts.</summary>
    public static bool TryGetValueOf(string text, [NotNullWhen(true)] out CounterFamily? family) =>
        (family = text == Sum._value ? Sum : text == Max._value ? Max : null) is not null;

    public int Merge(int currentValue, int newValue) => _merge(currentValue, newValue);

    public override string ToString() => _value;
}
