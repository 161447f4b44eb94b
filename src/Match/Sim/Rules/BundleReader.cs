using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;
using Tharn.Sim.Systems;

namespace Tharn.Sim.Rules;

/// <summary>
/// Takes single settings out of a configuration bundle: the settings of a match, the attributes of a creature or an ability. What is
/// missing or malformed becomes the caller's default and an error line; without a bundle everything is the default, silently.
/// </summary>
public static class BundleReader
{
    private const NumberStyles FloatStyle = NumberStyles.Float | NumberStyles.AllowThousands;

    private static readonly char[] ArraySeparators = [','];

    /// <summary>The name under which a setting stands that exists once for each match mode.</summary>
    public static string PrefixParamName(string name, MatchMode mode) => mode switch
    {
        MatchMode.Conquest => "Conquest_" + name,
        MatchMode.Elimination => "Elimination_" + name,
        _ => name,
    };

    public static bool TryGetBundleValue(IReadonlyBundle? attrs, string name, bool isOptional, [NotNullWhen(true)] out BundleValue? value)
    {
        value = null;
        if (attrs is null) return false;
        if (attrs.GetOptional(name).TryGetValue(out value)) return true;
        if (!isOptional) Log.Error("Non-optional attribute '" + name + "' was not found in catalog. Falling back to default value...");
        return false;
    }

    public static float ExtractNumber(
        IReadonlyBundle? attrs, string name, float defaultValue, bool isOptional = false, MatchMode? modePrefix = null)
    {
        if (modePrefix is { } mode) name = PrefixParamName(name, mode);
        if (!TryGetBundleValue(attrs, name, isOptional, out var value)) return defaultValue;
        try
        {
            return ExtractNumber(value, name);
        }
        catch (Exception mistake) when (mistake is FormatException or OverflowException or NotSupportedException)
        {
            return defaultValue;
        }
    }

    /// <summary>For an attribute that is known to be there: every failure reaches the caller.</summary>
    public static float ExtractNumber(IReadonlyBundle attrs, string name) => ExtractNumber(attrs[name], name);

    public static float ExtractNumber(BundleValue value, string name)
    {
        if (value.UnderlyingType == typeof(double)) return (float)value.AsDouble();
        if (value.UnderlyingType == typeof(long)) return value.AsInt();
        if (value.UnderlyingType != typeof(string))
        {
            throw new NotSupportedException(
                $"Parameter '{name}' is of type '{value.UnderlyingType}', which can't be interpreted as float");
        }

        Log.Error("Parameter '" + name + "' is a string, but it is used as a number. Attempting to parse...");
        return float.Parse(value.AsString(), FloatStyle, CultureInfo.InvariantCulture);
    }

    public static int ExtractTicksFromSeconds(
        IReadonlyBundle? attrs, string name, float defaultTimeS, bool isOptional = false, MatchMode? modePrefix = null) =>
        TimeUtils.GetTimeInTicks(ExtractNumber(attrs, name, defaultTimeS, isOptional, modePrefix));

    /// <summary>A value per second, the default too, as a value per tick.</summary>
    public static float ExtractSpeedTicksFromSeconds(
        IReadonlyBundle? attrs, string name, float defaultTimeS, bool isOptional = false, MatchMode? modePrefix = null) =>
        TimeUtils.GetValuePerTick(ExtractNumber(attrs, name, defaultTimeS, isOptional, modePrefix));

    public static uint[] ExtractUintArray(IReadonlyBundle? attrs, string name, uint[] defaultValue, bool isOptional = false) =>
        ExtractArray(attrs, name, defaultValue, isOptional, text => uint.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture));

    public static float[] ExtractFloatArray(IReadonlyBundle? attrs, string name, float[] defaultValue, bool isOptional = false) =>
        ExtractArray(attrs, name, defaultValue, isOptional, text => float.Parse(text, FloatStyle, CultureInfo.InvariantCulture));

    /// <summary>Anything that is there but no flag counts as false, whatever the default.</summary>
    public static bool ExtractBool(IReadonlyBundle? attrs, string name, bool defaultValue, bool isOptional = false)
    {
        if (!TryGetBundleValue(attrs, name, isOptional, out var value)) return defaultValue;
        if (value.UnderlyingType == typeof(bool)) return value.AsBool();
        Log.Error($"Parameter '{name}' is of type '{value.UnderlyingType}', which can't be interpreted as bool. Using false...");
        return false;
    }

    /// <summary>Reads values that stand in one text, between commas.</summary>
    public static bool TryExtractArrayFromString<T>(BundleValue stringValue, Func<string, T> converter, [NotNullWhen(true)] out T[]? array)
    {
        try
        {
            var parts = stringValue.ToString()!.Split(ArraySeparators, StringSplitOptions.RemoveEmptyEntries);
            array = Array.ConvertAll(parts, part => converter(part.Trim()));
            return true;
        }
        catch (Exception mistake)
        {
            Log.Error($"Could not parse {stringValue} as {typeof(T).Name} array! Falling back to default value...");
            Log.Exception(mistake);
            array = null;
            return false;
        }
    }

    private static T[] ExtractArray<T>(IReadonlyBundle? attrs, string name, T[] defaultValue, bool isOptional, Func<string, T> converter) =>
        TryGetBundleValue(attrs, name, isOptional, out var value) && TryExtractArrayFromString(value, converter, out var array)
            ? array
            : defaultValue;
}
