namespace Tharn.Meta;

/// <summary>Something that the random shop sells a player once.</summary>
/// <param name="PriceDiscount">Shown only; the price has it in already.</param>
public sealed record RandomShopSlot(int Number, Money Thing, Price Price, int PriceDiscount, bool Purchased);

/// <summary>What a player finds when he comes to the random shop, and when that changes.</summary>
public interface IRandomShopState
{
    bool IsClosed { get; }

    Option<DateTimeOffset> TimeUpdateAt { get; }
}

/// <summary>The shop has something for the player.</summary>
/// <param name="IsLastPeriod">After this one it closes.</param>
public sealed record RandomShopOpenedState(IReadOnlyList<RandomShopSlot> Slots, DateTimeOffset NextGenerationAt, bool IsLastPeriod)
    : IRandomShopState
{
    public bool IsClosed => false;

    public Option<DateTimeOffset> TimeUpdateAt => Option.Some(NextGenerationAt);
}

/// <summary>There is nothing, until the given time if one is known.</summary>
public sealed record RandomShopClosedState(Option<DateTimeOffset> OpenAt) : IRandomShopState
{
    public bool IsClosed => true;

    public Option<DateTimeOffset> TimeUpdateAt => OpenAt;
}
