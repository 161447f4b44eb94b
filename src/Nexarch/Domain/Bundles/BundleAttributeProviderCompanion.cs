/*
 * Gives typed access to single attributes of any IBundleAttributeProvider. The Optional methods
 * hand a conversion to AttributeErrors.Read, which looks the path up once, returns an empty option
 * for a missing attribute and converts a present one. When the conversion throws, Read stores the
 * provider and the path in the exception's Data and rethrows, so that AttributeErrors.Describe can
 * name the attribute later. The methods with a default value call their Optional partner and
 * replace only an empty option.
 */
using System.Diagnostics.CodeAnalysis;
using Nexarch.Common;

namespace Nexarch.Domain.Model.Bundles;

/// <summary>
/// Typed reads of attributes. The default stands in for a missing attribute only: one of another type is an error, not a default.
/// </summary>
public static class BundleAttributeProviderCompanion
{
    /// <summary>
    /// A stored long is narrowed with a check, so 3000000000 throws an OverflowException here. A
    /// stored double loses its fraction: 2.9 reads as 2.
    /// </summary>
    public static Option<int> GetIntOptional(this IBundleAttributeProvider bundle, BundlePath attr) =>
        bundle.Read(attr, value => value.AsInt());

    public static int GetInt(this IBundleAttributeProvider bundle, BundlePath attr, int defaultValue) =>
        bundle.GetIntOptional(attr).GetOrElse(defaultValue);

    /// <summary>
    /// Times read as ticks: a TimeSpan of one second gives 10000000, and a DateTimeOffset gives its
    /// UTC ticks.
    /// </summary>
    public static Option<long> GetLongOptional(this IBundleAttributeProvider bundle, BundlePath attr) =>
        bundle.Read(attr, value => value.AsLong());

    public static long GetLong(this IBundleAttributeProvider bundle, BundlePath attr, long defaultValue) =>
        bundle.GetLongOptional(attr).GetOrElse(defaultValue);

    /// <summary>
    /// Only a stored string can be read this way; a stored 5 throws. GetStringWithConversion is the
    /// read that prints the other kinds.
    /// </summary>
    public static Option<string> GetStringOptional(this IBundleAttributeProvider bundle, BundlePath attr) =>
        bundle.Read(attr, value => value.AsString());

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static string? GetString(this IBundleAttributeProvider bundle, BundlePath attr, string? defaultValue) =>
        bundle.GetStringOptional(attr).GetOrElse(defaultValue);

    public static Option<bool> GetBoolOptional(this IBundleAttributeProvider bundle, BundlePath attr) =>
        bundle.Read(attr, value => value.AsBool());

    public static bool GetBool(this IBundleAttributeProvider bundle, BundlePath attr, bool defaultValue) =>
        bundle.GetBoolOptional(attr).GetOrElse(defaultValue);

    public static Option<double> GetDoubleOptional(this IBundleAttributeProvider bundle, BundlePath attr) =>
        bundle.Read(attr, value => value.AsDouble());

    public static double GetDouble(this IBundleAttributeProvider bundle, BundlePath attr, double defaultValue) =>
        bundle.GetDoubleOptional(attr).GetOrElse(defaultValue);

    /// <summary>
    /// The result is a new array, so the caller may change it without touching the bundle. Elements
    /// of a stored long array wrap if they don't fit: 4294967297 reads as 1.
    /// </summary>
    public static Option<int[]> GetIntArrayOptional(this IBundleAttributeProvider bundle, BundlePath attr) =>
        bundle.Read(attr, value => value.AsIntArray());

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static int[]? GetIntArray(this IBundleAttributeProvider bundle, BundlePath attr, int[]? defaultValue) =>
        bundle.GetIntArrayOptional(attr).GetOrElse(defaultValue);

    public static Option<long[]> GetLongArrayOptional(this IBundleAttributeProvider bundle, BundlePath attr) =>
        bundle.Read(attr, value => value.AsLongArray());

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static long[]? GetLongArray(this IBundleAttributeProvider bundle, BundlePath attr, long[]? defaultValue) =>
        bundle.GetLongArrayOptional(attr).GetOrElse(defaultValue);

    public static Option<string[]> GetStringArrayOptional(this IBundleAttributeProvider bundle, BundlePath attr) =>
        bundle.Read(attr, value => value.AsStringArray());

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static string[]? GetStringArray(this IBundleAttributeProvider bundle, BundlePath attr, string[]? defaultValue) =>
        bundle.GetStringArrayOptional(attr).GetOrElse(defaultValue);

    public static Option<bool[]> GetBoolArrayOptional(this IBundleAttributeProvider bundle, BundlePath attr) =>
        bundle.Read(attr, value => value.AsBoolArray());

    /// <summary>
    /// Shares its name with the read of a single flag. The type of the default picks the overload,
    /// so a literal null selects this one.
    /// </summary>
    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static bool[]? GetBool(this IBundleAttributeProvider bundle, BundlePath attr, bool[]? defaultValue) =>
        bundle.GetBoolArrayOptional(attr).GetOrElse(defaultValue);

    /// <summary>
    /// Int and long arrays are widened element by element, but a single number is not read as an
    /// array of one.
    /// </summary>
    public static Option<double[]> GetDoubleArrayOptional(this IBundleAttributeProvider bundle, BundlePath attr) =>
        bundle.Read(attr, value => value.AsDoubleArray());

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static double[]? GetDoubleArray(this IBundleAttributeProvider bundle, BundlePath attr, double[]? defaultValue) =>
        bundle.GetDoubleArrayOptional(attr).GetOrElse(defaultValue);
}
