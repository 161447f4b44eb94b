using System.Globalization;
using Nexarch.Domain.Model.Bundles;

namespace Tharn.Net;

/// <summary>One of many numbers that makes something wrong, which shows when another one takes its place.</summary>
/// <param name="Nearest">With which nothing is wrong any more.</param>
internal sealed record WrongNumber(BundlePath Path, BundleValue Value, BundleValue Nearest)
{
    /// <summary>What a number is multiplied by at first: some are too small, since others are divided by them.</summary>
    private static readonly double[] Others = [0, 1000];

    /// <param name="count">How much is wrong with such numbers.</param>
    public static IEnumerable<WrongNumber> FindAll(IReadonlyBundle numbers, Func<IReadonlyBundle, int> count)
    {
        if (Try(numbers) is not (> 0 and var all)) yield break;
        foreach (var (path, value) in numbers.ToDictionary())
        {
            var (least, right) = Others.Select(factor => (TryWith(factor), factor)).Min();
            if (least >= all) continue;
            var wrong = 1.0;
            for (var step = 0; step < 40; step++)
            {
                var middle = (right + wrong) / 2;
                if (TryWith(middle) <= least) right = middle;
                else wrong = middle;
            }

            yield return new WrongNumber(path, value, Multiply(value, right)!);

            int TryWith(double factor) => Multiply(value, factor) is { } changed
                ? Try(new MergedAttributes(
                    numbers, new ReadonlyBundle(new Dictionary<BundlePath, BundleValue> { [path] = changed }, copyOnWrite: false))) ?? all
                : all;
        }

        // Null for numbers that can't even be tried, which is another mistake.
        int? Try(IReadonlyBundle changed)
        {
            try
            {
                return count(changed);
            }
            catch (Exception)
            {
                return null;
            }
        }
    }

    /// <summary>Null for what is no number. Of several in one text only those change that are greater than the greatest then is.</summary>
    private static BundleValue? Multiply(BundleValue value, double factor)
    {
        if (value.UnderlyingType == typeof(long)) return (long)(value.AsLong() * factor);
        if (value.UnderlyingType == typeof(double)) return Math.Round(value.AsDouble() * factor, 3, MidpointRounding.ToZero);
        if (value.UnderlyingType != typeof(string)) return null;
        var numbers = value.AsString()!.Split(',').Select(text =>
            long.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : default(long?)).ToList();
        return numbers.Contains(null)
            ? null
            : (BundleValue)string.Join(", ", numbers.Select(number => Math.Min(number!.Value, (long)(numbers.Max()!.Value * factor))))!;
    }
}
