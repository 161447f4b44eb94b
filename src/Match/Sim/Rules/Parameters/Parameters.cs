/*
 * Supplies the concrete parameter types that turn one catalog value into one field of a rule-book
 * row. ResolveValue in the base class drives them: it takes the bundle's value through TryParse,
 * or the default where the key is missing or parsing fails, and passes the outcome to Convert.
 * Defaults are therefore written in designers' units and go through the same conversion as catalog
 * values. A subclass decides which bundle types it accepts and what arithmetic leads to the row.
 */
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Tharn.Settings.Common;

/// <summary>Base of the parameters that designers write as a number.</summary>
public abstract class NumberParameter<TEcsValue>(string key, double value, bool isOptional)
    : CatalogParameter<double, TEcsValue>(key, value, isOptional)
{
    /// <summary>
    /// Sealed, so number parameters differ in Convert alone. Doubles, whole numbers and text in
    /// invariant culture are accepted.
    /// </summary>
    protected sealed override bool TryParse(BundleValue bundleValue, out double designValue) =>
        BundleValueEx.TryParseDouble(bundleValue, out designValue);
}

public sealed class FloatParameter(string key, double value, bool isOptional = false) : NumberParameter<float>(key, value, isOptional)
{
    private FloatParameter() : this("", 0)
    {
    }

    protected override float Convert(double designValue, TableSet ruleBook) => (float)designValue;
}

/// <summary>Seconds; the row holds ticks, cut toward zero.</summary>
public sealed class TimeParameter(string key, double value, bool isOptional = false) : NumberParameter<int>(key, value, isOptional)
{
    private TimeParameter() : this("", 0)
    {
    }

    protected override int Convert(double designValue, TableSet ruleBook)
    {
        var ticks = designValue * 20.0;
        // 2.5 s gives 50 ticks and 0.99 s gives 19. NaN and values outside the range of int fail
        // the test and become int.MinValue, because a plain cast of them has no dependable result.
        return ticks is > int.MinValue and < 2147483648.0 ? (int)ticks : int.MinValue;
    }
}

/// <summary>Per second; the row holds the value per tick.</summary>
public sealed class SpeedParameter(string key, double value, bool isOptional = false) : NumberParameter<float>(key, value, isOptional)
{
    private SpeedParameter() : this("", 0)
    {
    }

    /// <summary>
    /// 10 per second becomes 0.5 per tick.
    /// </summary>
    protected override float Convert(double designValue, TableSet ruleBook) => (float)(designValue * 0.05f);
}

/// <summary>Per second squared; the row holds the value per tick squared.</summary>
public sealed class AccelerationParameter(string key, double value, bool isOptional = false)
    : NumberParameter<float>(key, value, isOptional)
{
    private AccelerationParameter() : this("", 0)
    {
    }

    /// <summary>
    /// The tick length counts twice: 400 per second squared becomes about 1. With a single factor
    /// the result would be 20 times too large.
    /// </summary>
    protected override float Convert(double designValue, TableSet ruleBook) => (float)(designValue * (0.05f * 0.05f));
}

/// <summary>A bonus such as 0.5 or -0.5; the row holds the multiplier 1.5 or 0.5.</summary>
public sealed class MultiplierParameter(string key, double value, bool isOptional = false)
    : NumberParameter<float>(key, value, isOptional)
{
    private MultiplierParameter() : this("", 0)
    {
    }

    /// <summary>
    /// A bonus of 0 gives the neutral factor 1, and -1 gives 0.
    /// </summary>
    protected override float Convert(double designValue, TableSet ruleBook) => (float)(designValue + 1.0);
}

public sealed class IntParameter(string key, long value, bool isOptional = false) : CatalogParameter<long, int>(key, value, isOptional)
{
    private IntParameter() : this("", 0)
    {
    }

    /// <summary>
    /// The text "10.0" is read as 10, but a bundle value of type double is refused, even 10.0, and
    /// the default counts.
    /// </summary>
    protected override bool TryParse(BundleValue bundleValue, out long designValue) =>
        BundleValueEx.TryParseLong(bundleValue, out designValue);

    /// <summary>
    /// Keeps the low 32 bits instead of throwing: 4294967297 becomes 1.
    /// </summary>
    protected override int Convert(long designValue, TableSet ruleBook) => unchecked((int)designValue);
}

public sealed class BoolParameter(string key, bool value, bool isOptional = false) : CatalogParameter<bool, bool>(key, value, isOptional)
{
    private BoolParameter() : this("", false)
    {
    }

    /// <summary>
    /// Takes a flag or the text of one; a number such as 1 is refused and the default counts.
    /// </summary>
    protected override bool TryParse(BundleValue bundleValue, out bool designValue) =>
        BundleValueEx.TryParseBool(bundleValue, out designValue);

    protected override bool Convert(bool designValue, TableSet ruleBook) => designValue;
}

/// <summary>The name of an enumeration's member, in any letter case, or its number.</summary>
public sealed class EnumParameter<TEnum>(string key, TEnum value, bool isOptional = false)
    : CatalogParameter<TEnum, TEnum>(key, value, isOptional)
    where TEnum : struct, Enum
{
    private EnumParameter() : this("", default)
    {
    }

    /// <summary>
    /// Numbers are not checked against the enumeration's members.
    /// </summary>
    protected override bool TryParse(BundleValue bundleValue, out TEnum designValue) =>
        BundleValueEx.TryParseEnum(bundleValue, out designValue);

    protected override TEnum Convert(TEnum designValue, TableSet ruleBook) => designValue;
}

/// <summary>The id of a damage type; the row holds its index.</summary>
public sealed class DamageTypeParameter(string key, string value, bool isOptional = false)
    : CatalogParameter<string, int>(key, value, isOptional)
{
    private DamageTypeParameter() : this("", "")
    {
    }

    protected override bool TryParse(BundleValue bundleValue, out string designValue)
    {
        designValue = bundleValue.AsString();
        return true;
    }

    /// <summary>
    /// The one conversion here that needs the rule book, so its damage types must be in place
    /// before this parameter is resolved.
    /// </summary>
    protected override int Convert(string designValue, TableSet ruleBook) => RuleBookUtils.FindDamageTypeIndex(ruleBook, designValue);
}

public sealed class StringParameter(string key, string value, bool isOptional = false)
    : CatalogParameter<string, string>(key, value, isOptional)
{
    private StringParameter() : this("", "")
    {
    }

    protected override bool TryParse(BundleValue bundleValue, out string designValue)
    {
        designValue = bundleValue.AsString();
        return true;
    }

    protected override string Convert(string designValue, TableSet ruleBook) => designValue;
}
