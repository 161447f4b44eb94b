using System.Globalization;
using Nexarch.Domain.Model.Bundles;

namespace Tharn.Settings.Common;

/// <summary>Reads bundle values whose type the designers did not get quite right.</summary>
public static class BundleValueEx
{
    public static bool TryParseDouble(BundleValue value, out double result)
    {
        result = 0;
        if (value.UnderlyingType == typeof(double)) result = value.AsDouble();
        else if (value.UnderlyingType == typeof(long)) result = value.AsInt();
        else return IsText(value, out var text) && double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out result);
        return true;
    }

    /// <summary>A number with a decimal point is no whole number, whatever stands behind the point; a text may have a point.</summary>
    public static bool TryParseLong(BundleValue value, out long result)
    {
        result = 0;
        if (value.UnderlyingType != typeof(long))
            return IsText(value, out var text) && long.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out result);
        result = value.AsLong();
        return true;
    }

    public static bool TryParseBool(BundleValue value, out bool result)
    {
        result = false;
        if (value.UnderlyingType != typeof(bool)) return IsText(value, out var text) && bool.TryParse(text, out result);
        result = value.AsBool();
        return true;
    }

    /// <summary>A name in any letter case, or any number.</summary>
    public static bool TryParseEnum<TEnum>(BundleValue value, out TEnum result)
        where TEnum : struct, Enum
    {
        result = default;
        if (value.UnderlyingType != typeof(long)) return IsText(value, out var text) && Enum.TryParse(text, true, out result);
        result = (TEnum)Enum.ToObject(typeof(TEnum), value.AsLong());
        return true;
    }

    private static bool IsText(BundleValue value, out string text)
    {
        var isText = value.UnderlyingType == typeof(string);
        text = isText ? value.AsString() : "";
        return isText;
    }
}
