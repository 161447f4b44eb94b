using Nexarch.Sandbox;

namespace Tharn.Meta.Handlers.Details
{
    /// <summary>Buys a detail of one kind for a creature.</summary>
    public interface IBuyDetailCommand : ICommand
    {
        string DetailBlueprintId { get; }

        int TharnItemId { get; }

        string Currency { get; }

        /// <summary>Puts it on at once.</summary>
        bool InstallDetail { get; }
    }

    public sealed record BuyWeaponDetailCommand(string DetailBlueprintId, int TharnItemId, string Currency, bool InstallDetail)
        : IBuyDetailCommand;

    public sealed record BuyArmorDetailCommand(string DetailBlueprintId, int TharnItemId, string Currency, bool InstallDetail)
        : IBuyDetailCommand;

    internal sealed class BuyWeaponDetailCommandHandler : BuyDetailCommandHandler, ICommandHandler<BuyWeaponDetailCommand>
    {
        public void Handle(ICommandContext context, BuyWeaponDetailCommand command) =>
            Buy(command, Catalog.WeaponDetails.Get, Inventory.GrantWeaponDetail);
    }

    internal sealed class BuyArmorDetailCommandHandler : BuyDetailCommandHandler, ICommandHandler<BuyArmorDetailCommand>
    {
        public void Handle(ICommandContext context, BuyArmorDetailCommand command) =>
            Buy(command, Catalog.ArmorDetails.Get, Inventory.GrantArmorDetail);
    }

    internal abstract class BuyDetailCommandHandler : TharnCommandHandlerWithAnalytics
    {
        protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("buy_module");

        protected void Buy<TBlueprint>(
            IBuyDetailCommand command, Func<ItemBlueprintId, TBlueprint> find, Func<TBlueprint, Detail<TBlueprint>> grant)
            where TBlueprint : IDetailBlueprint
        {
            Ensure.NotBlank(command.DetailBlueprintId, nameof(command.DetailBlueprintId));
            Ensure.Positive(command.TharnItemId, nameof(command.TharnItemId));
            Ensure.NotBlank(command.Currency, nameof(command.Currency));
            var blueprint = find(ItemBlueprintId.ValueOf(command.DetailBlueprintId));
            var tharn = Inventory.GetTharn(ItemId.ValueOf(command.TharnItemId));
            if (!blueprint.IsBelongsTo(tharn.BalancePrefix))
            {
                throw new TharnException(
                    $"Detail doesn't belong to tharn: detail tharn={string.Join(",", blueprint.Tharn)}, target tharn={tharn.BalancePrefix}");
            }

            if (!blueprint.IsCanBeEquippedOn(tharn, Player))
                throw new TharnException($"Detail can't be equipped yet: detail={blueprint.BlueprintId}, tharn item id={tharn.Id}");

            Wallet.Withdraw(ResolvePrice(blueprint, tharn, Currency.ValueOf(command.Currency)), out var spent);
            var detail = grant(blueprint);
            if (command.InstallDetail) detail.InstallTo(tharn);
            Analytics.TrackExchange(spent.AsResource(), Resource.Detail(blueprint));
        }

        private Price ResolvePrice(IDetailBlueprint blueprint, Tharn tharn, Currency currency) => currency == tharn.ShardsKind
            ? new Price(
                blueprint.ShardPrice.GetOrThrow(() => new TharnException(
                    $"Shards price is not configured for detail {blueprint.BlueprintId}")),
                currency)
            : blueprint.Price.Resolve(Player.Experiments.GetExperimentGroup)
                .Filter(price => price.Currency == currency)
                .GetOrThrow(() => new TharnException(
                    $"Price is not configured for detail: detail={blueprint.BlueprintId}, currency={currency}"));
    }
}

namespace Tharn.Meta.Commands
{
    using Handlers.Details;

    public static partial class Command
    {
        public static partial class Details
        {
            public static ICommand BuyWeaponDetail(ItemBlueprintId detailBlueprintId, ItemId tharnId, Currency currency) =>
                new BuyWeaponDetailCommand(detailBlueprintId.Value, tharnId.Value, currency.Name, false);

            public static ICommand BuyWeaponDetailAndInstall(ItemBlueprintId detailBlueprintId, ItemId tharnId, Currency currency) =>
                new BuyWeaponDetailCommand(detailBlueprintId.Value, tharnId.Value, currency.Name, true);

            public static ICommand BuyArmorDetail(ItemBlueprintId detailBlueprintId, ItemId tharnId, Currency currency) =>
                new BuyArmorDetailCommand(detailBlueprintId.Value, tharnId.Value, currency.Name, false);

            public static ICommand BuyArmorDetailAndInstall(ItemBlueprintId detailBlueprintId, ItemId tharnId, Currency currency) =>
                new BuyArmorDetailCommand(detailBlueprintId.Value, tharnId.Value, currency.Name, true);
        }
    }
}
