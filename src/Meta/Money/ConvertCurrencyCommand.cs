/*
 * Exchanges one currency for another in the player's wallet. The caller fixes the amount to
 * receive, and the handler works out the cost through the wallet's converter, withdraws it, grants
 * the target money and reports both sides to analytics.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Buys money for other money.</summary>
/// <param name="AnalyticsEventId">Null, or what the client files its own events about this under.</param>
public sealed record ConvertCurrencyCommand(string FromCurrency, string ToCurrency, int ToAmount, string? AnalyticsEventId) : ICommand;

public static partial class Command
{
    public static ICommand ConvertCurrency(Currency from, Currency to, int amount, string? analyticsEventId) =>
        new ConvertCurrencyCommand(from.Name, to.Name, amount, analyticsEventId);
}

internal sealed class ConvertCurrencyCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<ConvertCurrencyCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("conversion");

    public void Handle(ICommandContext context, ConvertCurrencyCommand command)
    {
        if (!string.IsNullOrWhiteSpace(command.AnalyticsEventId)) LinkAnalyticsToEventWithId(command.AnalyticsEventId);

        var from = Currency.ValueOf(Ensure.NotBlank(command.FromCurrency, nameof(command.FromCurrency)));
        var to = Currency.ValueOf(Ensure.NotBlank(command.ToCurrency, nameof(command.ToCurrency)));
        // Refuses zero and negative amounts before a cost is worked out. The cost is rounded up:
        // 10 units at a rate of 0.3 cost 34, not 33.33. A missing rate, a currency exchanged for
        // itself or a cost beyond the int range ends in the exception below.
        Ensure.Positive(command.ToAmount, nameof(command.ToAmount), "Amount of requested currency should be a positive number");

        // A rate that a designer got wrong must not make money.
        var required = Wallet.Converter.GetRequiredSourceCurrency(from, to, command.ToAmount).Filter(amount => amount > 0)
            .GetOrThrow(() => new TharnException(
                $"Convert from '{from}' to '{to}' does not available. Rate does not found. Please check correspond settings."));
        var received = new Money(to, command.ToAmount);
        // Withdrawal comes before the grant, and what it reports as spent goes to analytics.
        Wallet.Withdraw(required, from, out var spent);
        Wallet.Grant(received, TharnCurrencySource.Conversion(from, to));
        Analytics.TrackExchange(spent.AsResource(), received);
    }
}
