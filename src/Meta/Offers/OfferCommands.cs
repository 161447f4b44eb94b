using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Buys an offer for the game's money.</summary>
public sealed record ReceiveOfferViaCurrencyCommand(string OfferId) : ICommand;

/// <summary>Has watched a video for an offer.</summary>
public sealed record RegisterOfferAdViewCommand(string OfferId) : ICommand;

public static partial class Command
{
    public static ICommand ReceiveOfferViaCurrency(ProductId offerId) => new ReceiveOfferViaCurrencyCommand(offerId.Value);

    public static ICommand RegisterOfferAdView(ProductId offerId) => new RegisterOfferAdViewCommand(offerId.Value);
}

internal sealed class ReceiveOfferViaCurrencyCommandHandler : OfferCommandHandler, ICommandHandler<ReceiveOfferViaCurrencyCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("currency_price_offer");

    public void Handle(ICommandContext context, ReceiveOfferViaCurrencyCommand command) =>
        Buy(context, command.OfferId, price => price is TharnCurrencyPrice);
}

internal sealed class RegisterOfferAdViewCommandHandler : OfferCommandHandler, ICommandHandler<RegisterOfferAdViewCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("videoad_offer");

    public void Handle(ICommandContext context, RegisterOfferAdViewCommand command) =>
        Buy(context, command.OfferId, price => price is AdPrice);
}

internal abstract class OfferCommandHandler : TharnCommandHandlerWithAnalytics
{
    /// <summary>The shop sells anything to whoever comes with a receipt. A command has none, so it gets only what it may ask for.</summary>
    protected void Buy(ICommandContext context, string id, Func<OfferPrice, bool> isPayable)
    {
        var offer = Shop.FindOfferForSale(ProductId.ValueOf(id), Now).Filter(offer => isPayable(offer.Price))
            .GetOrThrow(() => new TharnException($"Unknown offerId: {id}"));
        offer.Buy(Now, Analytics, Wallet, context.TransactionAttributes);
    }
}
