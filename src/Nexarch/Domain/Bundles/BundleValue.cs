/*
 * Lets values of different plain types share one table. The implicit conversions choose the type
 * to hold, copy arrays and reuse objects for common values; the sealed BundleValue<T> then holds
 * the result. It takes naming, equality and printing from BundleKinds.Get, and every As method
 * ends in its As<TTarget>, which looks for a registered reader. Values can't be changed from
 * outside except through a byte array, which is read without a copy.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Domain.Model.Bundles;

/// <summary>
/// One typed value of a bundle: write a plain value where one is expected, read it back with the As... operations. They accept a
/// small set of conversions (<see cref="BundleKinds"/>) and refuse everything else.
/// </summary>
public abstract class BundleValue : IEquatable<BundleValue>
{
    private const int LargestShared = 10_000;

    /// <summary>
    /// One slot for each integer from -10000 to 10000, filled on first use: -10000 sits at index 0,
    /// 0 at 10000 and 10000 at 20000.
    /// </summary>
    private static readonly BundleValue?[] Integers = new BundleValue?[2 * LargestShared + 1];
    private static readonly Interner<BundleValue> Texts = new(text => new BundleValue<string>(text));
    private static readonly BundleValue True = new BundleValue<bool>(true);
    private static readonly BundleValue False = new BundleValue<bool>(false);

    private protected BundleValue()
    {
    }

    /// <summary>The plain type that the value stands for; integers of both sizes report the 64-bit one.</summary>
    public abstract Type UnderlyingType { get; }

    /// <summary>The value as it is held; a byte array is not copied.</summary>
    public abstract object AsObject();

    /// <summary>
    /// Gives the held array itself, so callers must not write to it.
    /// </summary>
    public byte[] AsByteArray() => As<byte[]>();

    public int AsInt() => As<int>();

    public int[] AsIntArray() => As<int[]>();

    public long AsLong() => As<long>();

    public long[] AsLongArray() => As<long[]>();

    public double AsDouble() => As<double>();

    public double[] AsDoubleArray() => As<double[]>();

    public string AsString() => As<string>();

    public string[] AsStringArray() => As<string[]>();

    public bool AsBool() => As<bool>();

    public bool[] AsBoolArray() => As<bool[]>();

    public TimeSpan AsTimeSpan() => As<TimeSpan>();

    public TimeSpan[] AsTimeSpanArray() => As<TimeSpan[]>();

    public DateTimeOffset AsDateTime() => As<DateTimeOffset>();

    /// <summary>Whether one may replace the other in a bundle: types stay, but times may be written as numbers.</summary>
    public bool IsCompatibleWith(BundleValue other) =>
        UnderlyingType == other.UnderlyingType || (IsInstant(UnderlyingType) && IsInstant(other.UnderlyingType));

    /// <summary>Values of different kinds are never equal; floating point numbers are when they differ by less than 1e-7.</summary>
    public abstract bool Equals(BundleValue? other);

    public override bool Equals(object? obj) => Equals(obj as BundleValue);

    public abstract override int GetHashCode();

    private protected abstract T As<T>();

    /// <summary>
    /// An int counts as well, because it reports long. A TimeSpan does not, so it can't be replaced
    /// by a number although it can be read as one.
    /// </summary>
    private static bool IsInstant(Type type) => type == typeof(long) || type == typeof(DateTimeOffset);

    public static bool operator ==(BundleValue? a, BundleValue? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(BundleValue? a, BundleValue? b) => !(a == b);

    /// <summary>
    /// Threads that meet at an empty slot may each create an object. Code must compare values with
    /// Equals or ==, not by reference.
    /// </summary>
    public static implicit operator BundleValue(int value) => value is >= -LargestShared and <= LargestShared
        ? Integers[value + LargestShared] ??= new BundleValue<int>(value)
        : new BundleValue<int>(value);

    public static implicit operator BundleValue(byte value) => (int)value;

    /// <summary>
    /// A long that fits is held as an int, because Equals requires the same held type: 5L and 5
    /// become equal values, while 5000000000 stays a long.
    /// </summary>
    public static implicit operator BundleValue(long value) => value == (int)value ? (int)value : new BundleValue<long>(value);

    public static implicit operator BundleValue(ItemId value) => Ensure.NotNull(value, nameof(value)).Value;

    /// <summary>
    /// Widening keeps the rounding of the float. 0.1f still equals 0.1, as they differ by about
    /// 1.5e-9, but 1000.1f is about 2.4e-5 away from 1000.1 and doesn't equal it.
    /// </summary>
    public static implicit operator BundleValue(float value) => new BundleValue<double>(value);

    public static implicit operator BundleValue(double value) => new BundleValue<double>(value);

    public static implicit operator BundleValue(bool value) => value ? True : False;

    public static implicit operator BundleValue(string str) => Texts.Get(Ensure.NotNull(str, nameof(str)));

    public static implicit operator BundleValue(TimeSpan value) => new BundleValue<TimeSpan>(value);

    public static implicit operator BundleValue(DateTimeOffset value) => new BundleValue<DateTimeOffset>(value);

    public static implicit operator BundleValue(byte[] value) => Copy(value);

    public static implicit operator BundleValue(int[] value) => Copy(value);

    public static implicit operator BundleValue(long[] value) => Copy(value);

    public static implicit operator BundleValue(bool[] value) => Copy(value);

    public static implicit operator BundleValue(string[] value) => Copy(value);

    public static implicit operator BundleValue(TimeSpan[] value) => Copy(value);

    public static implicit operator BundleValue(double[] value) => Copy(value);

    public static implicit operator BundleValue(float[] value) =>
        new BundleValue<double[]>(Array.ConvertAll(Ensure.NotNull(value, nameof(value)), number => (double)number));

    /// <summary>
    /// The spread builds a new array, so later writes to the caller's array don't reach the value.
    /// </summary>
    private static BundleValue<T[]> Copy<T>(T[] value) => new([.. Ensure.NotNull(value, nameof(value))]);
}

internal sealed class BundleValue<T>(T value) : BundleValue
    where T : notnull
{
    private static readonly BundleKind<T> Kind = BundleKinds.Get<T>();

    public override Type UnderlyingType => Kind.UnderlyingType;

    /// <summary>
    /// Goes through the registered reader, which copies arrays other than byte arrays.
    /// </summary>
    public override object AsObject() => As<T>();

    public override bool Equals(BundleValue? other) =>
        ReferenceEquals(this, other) || (other is BundleValue<T> same && Kind.AreEqual(value, same.Held));

    /// <summary>
    /// An array's own hash code goes by reference and would differ for equal arrays. The length is
    /// the same for equal ones; arrays of one length collide and are told apart by Equals.
    /// </summary>
    public override int GetHashCode() => value is Array array ? array.Length : value.GetHashCode();

    public override string ToString() => Kind.Print(value);

    private T Held => value;

    /// <summary>
    /// The error names the underlying type, so a failed read of an int speaks of Int64.
    /// </summary>
    private protected override TTarget As<TTarget>() => BundleKinds.FindReader<T, TTarget>() is { } read
        ? read(value)
        : throw new NexarchException($"Can't convert '{UnderlyingType.Name}' to '{typeof(TTarget).Name}'.");
}
