using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;

namespace Tharn.Net;

/// <summary>Whose attributes a passive perk changes.</summary>
public enum BalanceSheetType
{
    None = 0,
    Tharn = 1,
    Ability = 2,
}

/// <summary>
/// A passive perk of a detail: an attribute of the creature or of one of its abilities changes by a share of itself. The detail's
/// attributes spell it "perkmod/parameters/speed" or "ability:Blink/parameters/cooldown", with the share as the value.
/// </summary>
/// <param name="ContentName">The ability's name.</param>
public readonly record struct BundleValueModifier(BalanceSheetType SheetType, string? ContentName, BundlePath TargetPath, double Modifier)
{
    private const string TharnPrefix = "perkmod";
    private const string AbilityPrefix = "ability";
    private const char SheetPrefixSeparator = '/';
    private const char ContentNameSeparator = ':';
    private const float MaxNegativeModifier = -0.99f;

    public static BalanceSheetType ExtractSheetType(string path)
    {
        if (path.StartsWith(TharnPrefix, StringComparison.OrdinalIgnoreCase)) return BalanceSheetType.Tharn;
        return path.StartsWith(AbilityPrefix, StringComparison.OrdinalIgnoreCase) ? BalanceSheetType.Ability : BalanceSheetType.None;
    }

    /// <summary>False for every other attribute, and with an error line for a perk that is misspelt.</summary>
    public static bool TryParse(KeyValuePair<BundlePath, BundleValue> entry, out BundleValueModifier result)
    {
        result = default;
        var (path, value) = (entry.Key.Value, entry.Value);
        var sheet = ExtractSheetType(path);
        if (sheet == BalanceSheetType.None) return false;
        var separator = path.IndexOf(SheetPrefixSeparator);
        if (separator < 0 || separator == path.Length - 1)
        {
            return Fail("Passive perk syntax error. Parameter name starts with modifier prefix, "
                + $"but target parameter name is not specified after '{SheetPrefixSeparator}' symbol. Path: {path}");
        }

        string? name = null;
        if (sheet == BalanceSheetType.Ability)
        {
            var nameSeparator = path.IndexOf(ContentNameSeparator);
            if (nameSeparator < 0 || nameSeparator > separator)
            {
                return Fail("Passive perk syntax error. Parameter name starts with ability modifier prefix, "
                    + $"but ability name is not specified after '{ContentNameSeparator}' symbol. Path: {path}");
            }

            name = path[(nameSeparator + 1)..separator];
        }

        if (value.UnderlyingType != typeof(double) && value.UnderlyingType != typeof(long))
        {
            return Fail("Passive perk error. Parameter name starts with modifier prefix, "
                + $"but parameter value can not be converted to double. Path: {path}. Value: {value} ({value.UnderlyingType}).");
        }

        result = new BundleValueModifier(sheet, name, path[(separator + 1)..], value.AsDouble());
        return true;
    }

    /// <summary>Perks on the same attribute add up.</summary>
    public static bool TryMerge(BundleValueModifier first, BundleValueModifier second, out BundleValueModifier result)
    {
        var isSame = first.SheetType == second.SheetType && first.TargetPath == second.TargetPath && first.IsFor(second.ContentName);
        result = isSame ? first with { Modifier = first.Modifier + second.Modifier } : default;
        return isSame;
    }

    public bool IsFor(string? contentName) => string.Equals(ContentName, contentName, StringComparison.OrdinalIgnoreCase);

    /// <summary>A whole number stays whole.</summary>
    public BundleValue Apply(BundleValue baseParameter)
    {
        double modifier = MaxNegativeModifier;
        if (Modifier > modifier)
        {
            modifier = Modifier;
        }
        else
        {
            Log.Error($"Passive perk error. Resulting modifier is too small, using {MaxNegativeModifier} instead. Path: {TargetPath}. "
                + $"Original modifier: {Modifier}.");
        }

        var factor = 1 + modifier;
        if (baseParameter.UnderlyingType == typeof(double)) return factor * baseParameter.AsDouble();
        if (baseParameter.UnderlyingType == typeof(long))
            return Engine.Numbers.ToInt32(MathF.Round((float)(factor * baseParameter.AsLong()), MidpointRounding.ToEven));
        Log.Error($"Multiplication is not defined for value {baseParameter} ({baseParameter.UnderlyingType}). Path: {TargetPath}");
        return baseParameter;
    }

    private static bool Fail(string message)
    {
        Log.Error(message);
        return false;
    }
}
