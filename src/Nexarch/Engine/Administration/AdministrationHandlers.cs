/*
 * Carries out what operators order: moving money, and counting a match in the profile attributes.
 * Both currency handlers check their input and skip zero amounts, then leave the rest to the
 * shared Move, which picks Grant or Withdraw by the sign.
 */
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Wallets;

namespace Nexarch.Sandbox;

internal sealed class AddCurrencyCommandHandler(IAnalytics analytics, IWallet wallet) : CommandHandler<AddCurrencyCommand>
{
    protected override void Execute(AddCurrencyCommand command)
    {
        Ensure.NotBlank(command.Currency, nameof(command.Currency));
        if (command.Amount != 0) Move(Catalog, command, wallet, analytics.CreateResourceMovement(ResourceMovementTransaction.AdminPanel));
    }

    public static void Move(ICatalog catalog, AddCurrencyCommand command, IWallet wallet, IResourceMovementAnalyticsAction movement)
    {
        var currency = Currency.ValueOf(command.Currency);
        // An empty catalog refuses every currency too.
        if (catalog.Currencies.All(known => known.Currency != currency))
        {
            // Nobody could ever spend it.
            throw new NexarchException($"There is no currency \"{currency}\", only {string.Join(", ", catalog.Currencies.Select(known => known.Currency))}");
        }

        // An amount of -5 withdraws 5. int.MinValue has no positive counterpart, so checked throws
        // instead of passing a negative amount on.
        if (command.Amount > 0) wallet.Grant(command.Amount, currency, CurrencySource.Free, movement);
        else wallet.Withdraw(checked(-command.Amount), currency, movement);
    }
}

internal sealed class AddManyCurrenciesCommandHandler(IAnalytics analytics, IWallet wallet) : CommandHandler<AddManyCurrenciesCommand>
{
    protected override void Execute(AddManyCurrenciesCommand command)
    {
        Ensure.NotEmpty(command.SubCommands, nameof(command.SubCommands));
        // One analytics action gathers the movements of all the parts.
        var movement = analytics.CreateResourceMovement(ResourceMovementTransaction.AdminPanel);
        // Parts run in the given order: on an empty wallet +50 then -30 works, while -30 first
        // throws NotEnoughtFunds.
        foreach (var part in command.SubCommands)
        {
            Ensure.That(part is not null, "One of the currencies is null.");
            Ensure.NotBlank(part.Currency, nameof(part.Currency));
            if (part.Amount != 0) AddCurrencyCommandHandler.Move(Catalog, part, wallet, movement);
        }
    }
}

internal sealed class TrackMatchedGameHandler : CommandHandler<TrackMatchedGameCommand>
{
    private static readonly BundlePath MatchedGamesCount = "__start_games_cnt";

    protected override void Execute(TrackMatchedGameCommand command)
    {
        var attributes = Player.Profile.Attributes;
        // A missing attribute counts as 0, so the first match writes 1.
        attributes[MatchedGamesCount] = attributes.GetInt(MatchedGamesCount, 0) + 1;
    }
}
