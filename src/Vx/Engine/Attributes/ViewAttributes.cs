using System.Globalization;
using VX.Common.Utils;

namespace VX.Common.Engine.Attributes;

/// <summary>Marks a field that an editing view shows with a control of its own; the view binds it to the field's value.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public abstract class CustomViewAttribute : Attribute
{
    public ValueContainer? Container { get; private set; }

    public object? Context { get; private set; }

    public object? Value
    {
        get => Container?.Value;
        set
        {
            if (Container is not null) Container.Value = value;
        }
    }

    public virtual void Initialize(ValueContainer valueContainer, object? context)
    {
        Container = valueContainer;
        Context = context;
    }
}

/// <summary>A slider between two numbers.</summary>
public sealed class FloatSliderViewAttribute(float minValue, float maxValue) : CustomViewAttribute
{
    public float MinValue => minValue;

    public float MaxValue => maxValue;

    public new float Value
    {
        get => (float)base.Value!;
        set => base.Value = value;
    }
}

/// <summary>A slider over whole numbers.</summary>
public sealed class IntSliderViewAttribute(int minValue, int maxValue, int step = 1) : CustomViewAttribute
{
    public int MinValue => minValue;

    public int MaxValue => maxValue;

    public int Step => step;

    public new int Value
    {
        get => (int)base.Value!;
        set => base.Value = value;
    }
}

/// <summary>A choice among whole numbers, each with a description.</summary>
public sealed class IntPopupViewAttribute(int[] values, string[]? descriptions = null) : CustomViewAttribute
{
    public int[] Values => values;

    public string[] Descriptions { get; } =
        descriptions ?? Array.ConvertAll(values, static value => value.ToString(CultureInfo.InvariantCulture));

    public new int Value
    {
        get => (int)base.Value!;
        set => base.Value = value;
    }
}
