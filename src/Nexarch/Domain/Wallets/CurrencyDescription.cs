using Nexarch.Common;

namespace Nexarch.Domain.Model;

/// <summary>How analytics treats a currency.</summary>
public enum CurrencyType
{
    Untracked = 0,
    Hard = 1,
    Soft = 2,
    Tracked = 3,
}

/// <summary>A currency as the catalog describes it. The limit bounds one grant, not the balance.</summary>
public sealed class CurrencyDescription
{
    public CurrencyDescription(Currency currency, int initialAmount, Option<int> limit, CurrencyType type = CurrencyType.Untracked)
    {
        Ensure.That(initialAmount >= 0, nameof(initialAmount), "Initial currency value should be non negative number.");
        Ensure.That(limit.GetOrElse(int.MaxValue) >= initialAmount, nameof(initialAmount), "Limit should be greater than initialAmount");
        Currency = currency;
        InitialAmount = initialAmount;
        Limit = limit;
        Type = type;
    }

    public Currency Currency { get; }

    public int InitialAmount { get; }

    public Option<int> Limit { get; }

    public CurrencyType Type { get; }
}
