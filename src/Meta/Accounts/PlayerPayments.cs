namespace Tharn.Meta;

/// <summary>What a player has paid in real money: in all, at most, and day by day for the last three months.</summary>
public sealed class PlayerPayments(ProfileUnion profile)
{
    public const int MaxDays = 90;

    public static readonly BundlePath HasPurchasedAttr = "has_purchased";
    public static readonly BundlePath PaymentSumAttr = "payment_sum";
    public static readonly BundlePath PaymentMaxAttr = "payment_max";
    public static readonly BundlePath PaymentHistoryAttr = "payments_history";
    public static readonly BundlePath PaymentLastDateAttr = "payment_last_date";

    private const int DaysWithoutPayment = 31;

    public bool HasPurchased
    {
        get => profile.Attributes.GetBool(HasPurchasedAttr, false);
        set => profile.Attributes[HasPurchasedAttr] = value;
    }

    public double PaymentSum
    {
        get => profile.Attributes.GetDouble(PaymentSumAttr, 0);
        set => profile.Attributes[PaymentSumAttr] = value;
    }

    public double PaymentMax
    {
        get => profile.Attributes.GetDouble(PaymentMaxAttr, 0);
        set => profile.Attributes[PaymentMaxAttr] = value;
    }

    /// <summary>The price is a text such as "4.99 USD"; whoever paid one that can't be read has still paid.</summary>
    public void AddPayment(string? dollarPrice, DateTimeOffset now)
    {
        HasPurchased = true;
        if (!PriceUtils.ReadDollars(dollarPrice).TryGetValue(out var dollars)) return;

        var price = (double)dollars;
        PaymentSum += price;
        PaymentMax = Math.Max(PaymentMax, price);
        SavePayment(price, now);
    }

    /// <summary>Whole days since the last payment.</summary>
    public int GetMissedDays(DateTimeOffset now) => profile.Attributes.GetOptional(PaymentLastDateAttr)
        .Map(last => (int)(now - last.AsDateTime()).TotalDays)
        .GetOrElse(DaysWithoutPayment);

    public int GetPaymentSumPeriod(int periodDays, DateTimeOffset now)
    {
        var days = periodDays - GetMissedDays(now);
        return HasPurchased && days > 0 ? (int)profile.Attributes.GetDoubleArray(PaymentHistoryAttr, []).Take(days).Sum() : 0;
    }

    /// <summary>The history's first entry is the day of the last payment. A clock that went back counts as the same day.</summary>
    private void SavePayment(double value, DateTimeOffset now)
    {
        double[] history = [0];
        if (profile.Attributes.GetOptional(PaymentLastDateAttr).IsExists)
        {
            history = profile.Attributes.GetDoubleArray(PaymentHistoryAttr, history);
            var days = Math.Max(GetMissedDays(now), 0);
            if (history.Length < MaxDays) Array.Resize(ref history, Math.Min(history.Length + days, MaxDays));

            history.ShiftRight(days);
        }

        history[0] += value;
        profile.Attributes[PaymentLastDateAttr] = now;
        profile.Attributes[PaymentHistoryAttr] = history;
    }
}
