using System.Diagnostics.CodeAnalysis;
using Nexarch.Common;

namespace Nexarch.Domain.Model.Wallets;

/// <summary>Where money came from. It is stored with the money by its number; a game adds sources of its own.</summary>
public sealed class CurrencySource : IEquatable<CurrencySource>
{
    private const int UserCurrencySourceOffset = 100;
    private const string UnknownName = "unknown";

    private static readonly OrderedDictionary<int, CurrencySource> CurrencyByValue = [];

    public static readonly CurrencySource Unknown = new(0, UnknownName);
    public static readonly CurrencySource Paid = new(1, "paid");
    public static readonly CurrencySource Free = new(2, "free");
    public static readonly CurrencySource Farm = new(3, "farm");
    public static readonly CurrencySource LootBox = new(4, "loot_box");
    public static readonly CurrencySource AdminPanel = new(5, "admin_panel");

    private CurrencySource(int value, string name)
    {
        Value = value;
        Name = name.ToLowerInvariant();
        lock (CurrencyByValue)
        {
            // A player may have been read before the game's sources were made.
            if (value != 0 && CurrencyByValue.TryGetValue(value, out var known) && known.Name == UnknownName) CurrencyByValue.Remove(value);

            CurrencyByValue.Add(value, this);
        }
    }

    public int Value { get; }

    public string Name { get; }

    /// <summary>All sources in the order in which they were made.</summary>
    public static IReadOnlyList<CurrencySource> All
    {
        get
        {
            lock (CurrencyByValue)
            {
                return [.. CurrencyByValue.Values];
            }
        }
    }

    /// <summary>A source of the game; its numbers are counted apart from the built-in ones.</summary>
    public static CurrencySource UserCurrencySource(int value, string name)
    {
        Ensure.That(
            value is > 0 and <= int.MaxValue - UserCurrencySourceOffset,
            nameof(value),
            "Currency source value should be positive integer value.");
        return new CurrencySource(value + UserCurrencySourceOffset, Ensure.NotBlank(name, nameof(name)));
    }

    public static CurrencySource UserCurrencyConversion(int value, Currency from, Currency to) =>
        UserCurrencySource(value, $"{from.Name}_to_{to.Name}");

    /// <summary>For stored numbers of which the game may know nothing.</summary>
    public static bool TryGetValueOf(int value, [MaybeNullWhen(false)] out CurrencySource source)
    {
        lock (CurrencyByValue)
        {
            return CurrencyByValue.TryGetValue(value, out source);
        }
    }

    /// <summary>The source of a stored number; a number that nobody registered becomes a source named "unknown".</summary>
    internal static CurrencySource GetOrAddUnknown(int value)
    {
        lock (CurrencyByValue)
        {
            return TryGetValueOf(value, out var source) ? source : new CurrencySource(value, UnknownName);
        }
    }

    public bool Equals(CurrencySource? other) => other is not null && Value == other.Value;

    public override bool Equals(object? obj) => Equals(obj as CurrencySource);

    public override int GetHashCode() => Value;

    public override string ToString() => $"{Name}({Value})";

    public static bool operator ==(CurrencySource? left, CurrencySource? right) => left is null ? right is null : left.Equals(right);

    public static bool operator !=(CurrencySource? left, CurrencySource? right) => !(left == right);
}
