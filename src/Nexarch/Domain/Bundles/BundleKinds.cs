/*
 * Holds the rules for each plain type and the table of allowed conversions. The static constructor
 * fills the static fields of two private generic classes, so that each type, or pair of types, has
 * a slot of its own and a look-up needs no dictionary. BundleValue<T> takes its rules from Get and
 * its conversions from FindReader. A new type has to be registered here before a BundleValue can
 * hold it.
 */
namespace Nexarch.Domain.Model.Bundles;

/// <summary>How values of one plain type are named, compared and printed.</summary>
internal sealed record BundleKind<T>(Type UnderlyingType, Func<T, T, bool> AreEqual, Func<T, string> Print);

/// <summary>The plain types that a bundle can hold, and which of them can be read as which other.</summary>
internal static class BundleKinds
{
    private const double Tolerance = 1e-7;

    static BundleKinds()
    {
        // Int reports long as its underlying type, which makes the two compatible in
        // BundleTable.EnsureCompatible.
        Scalar<int>(number => number.ToString(), typeof(long));
        Scalar<long>(number => number.ToString());
        // Equals comes first because the difference of two equal infinities, or of two NaNs, is
        // NaN and would fail the tolerance test.
        Scalar<double>(number => number.ToString("0.0000"), areEqual: (a, b) => a.Equals(b) || Math.Abs(a - b) < Tolerance);
        Scalar<bool>(flag => flag.ToString());
        Scalar<string>(text => text);
        Scalar<TimeSpan>(span => span.ToString());
        Scalar<DateTimeOffset>(time => time.ToString("dd.MM.yyyy HH:mm:ss"));
        // Arrays come after the scalars, because ArrayOf reads the rules of its element type and
        // would fail on a null slot.
        ArrayOf<int>(typeof(long[]));
        ArrayOf<long>();
        ArrayOf<double>();
        ArrayOf<bool>();
        ArrayOf<string>();
        ArrayOf<TimeSpan>();
        Kind<byte[]>.Value = new BundleKind<byte[]>(typeof(byte[]), (a, b) => a.AsSpan().SequenceEqual(b), BitConverter.ToString);
        // Byte arrays are handed out as they are, while ArrayOf registers a copying reader.
        Reads((byte[] bytes) => bytes);

        Reads((int number) => (long)number);
        Reads((int number) => (double)number);
        // Numbers count ticks here, so 10000000 reads as one second.
        Reads((int number) => new TimeSpan(number));
        Reads((long number) => checked((int)number));
        Reads((long number) => (double)number);
        Reads((long number) => new TimeSpan(number));
        // The offset is not kept: a time written at +02:00 and read as ticks comes back as the
        // same instant at offset zero.
        Reads((long number) => new DateTimeOffset(number, TimeSpan.Zero));
        Reads((double number) => (int)number);
        Reads((double number) => (long)number);
        Reads((double number) => new TimeSpan((long)number));
        Reads((TimeSpan span) => span.Ticks);
        Reads((TimeSpan span) => (double)span.Ticks);
        Reads((DateTimeOffset time) => time.UtcTicks);
        Reads((int[] numbers) => Array.ConvertAll(numbers, number => (long)number));
        Reads((int[] numbers) => Array.ConvertAll(numbers, number => (double)number));
        Reads((long[] numbers) => Array.ConvertAll(numbers, number => unchecked((int)number)));
        Reads((long[] numbers) => Array.ConvertAll(numbers, number => (double)number));
        Reads((double[] numbers) => Array.ConvertAll(numbers, number => (int)number));
        Reads((double[] numbers) => Array.ConvertAll(numbers, number => (long)number));
    }

    public static BundleKind<T> Get<T>() => Kind<T>.Value!;

    /// <summary>
    /// Null means that the pair was not registered, and BundleValue&lt;T&gt; turns that into an
    /// exception.
    /// </summary>
    public static Func<TFrom, TTo>? FindReader<TFrom, TTo>() => Reader<TFrom, TTo>.Read;

    private static void Scalar<T>(Func<T, string> print, Type? underlyingType = null, Func<T, T, bool>? areEqual = null)
    {
        Kind<T>.Value = new BundleKind<T>(underlyingType ?? typeof(T), areEqual ?? EqualityComparer<T>.Default.Equals, print);
        Reads((T value) => value);
    }

    private static void ArrayOf<T>(Type? underlyingType = null)
    {
        var (_, areEqual, print) = Kind<T>.Value!;
        Kind<T[]>.Value = new BundleKind<T[]>(
            underlyingType ?? typeof(T[]),
            (a, b) => a.Length == b.Length && a.Zip(b).All(pair => areEqual(pair.First, pair.Second)),
            items => $"[{string.Join(",", items.Select(item => item is null ? "" : print(item)))}]");
        Reads((T[] items) => items.ToArray());
    }

    private static void Reads<TFrom, TTo>(Func<TFrom, TTo> read) => Reader<TFrom, TTo>.Read = read;

    private static class Kind<T>
    {
        public static BundleKind<T>? Value;
    }

    private static class Reader<TFrom, TTo>
    {
        public static Func<TFrom, TTo>? Read;
    }
}
