namespace Tharn.Meta;

/// <summary>What came of buying an offer: one of the three kinds below.</summary>
public interface IOfferBuyResult;

/// <summary>The player got what the offer held.</summary>
public sealed record NormalOfferBuyResult(OfferContent Content) : IOfferBuyResult;

/// <summary>The player could not use it any more and got hard currency.</summary>
public sealed record CompensationOfferBuyResult(int HardAmount) : IOfferBuyResult;

/// <summary>The offer costs more videos than the player has watched.</summary>
public sealed record InProgressOfferBuyResult : IOfferBuyResult;
