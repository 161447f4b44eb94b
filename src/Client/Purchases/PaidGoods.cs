/*
 * Looks a store SKU up in the player's shop and gives the type, id and content text that
 * statistics use. Bank products, offers priced in dollars, premium blueprints and battlepass
 * seasons are searched in this order, and the first match wins. An offer's content is built by
 * ContentWriter, which turns each part into a piece ending in a slash; the pieces are joined
 * without any other separator.
 */
using Tharn.Meta;

namespace Client.Purchases;

/// <summary>Says for the statistics what a product of the device's store is in the game.</summary>
public static class PaidGoods
{
    /// <returns>All empty for what nobody knows.</returns>
    public static (string Type, string Id, string Content) Find(string sku, TharnPlayerSnapshot player)
    {
        var shop = player.Shop;
        if (shop.Products.FirstOrDefault(one => one.Sku == sku) is { } product)
            return ("bank", product.Id.Value, $"{product.Currency.Name}_{product.Amount}/");
        if (shop.Offers.FirstOrDefault(one => one.Price is DollarPrice price && price.Sku == sku) is { } offer)
        {
            return (offer.Type.ToString(), offer.Id.Value,
                string.Concat(offer.Content.Parts.Select(part => ((IContentPart)part).Accept(Writer))));
        }
        // The cast drops a part of a day: 36 hours give "premium_1/".
        if (shop.PremiumBlueprints.FirstOrDefault(one => one.Sku == sku) is { } premium)
            return ("premium", premium.ProductId.Value, $"premium_{(int)premium.Duration.TotalDays}/");
        // The season's SKU serves as the id here, as it does in BattlePassProductData; its own id
        // appears only in the content.
        return shop.BattlepassSeasons.FirstOrDefault(one => one.Sku == sku) is { } season
            ? ("battle_pass", season.Sku, $"battle_pass_{season.Id.Value}/")
            : ("", "", "");
    }

    /// <summary>
    /// Holds no state, so one instance serves all calls.
    /// </summary>
    private static readonly ContentWriter Writer = new();

    private sealed class ContentWriter : IContentPartVisitor<string>
    {
        public string Visit(ITharnContentPart part) => $"{part.Tharn.BalancePrefix}_{part.Level}/";

        public string Visit(IMoneyContentPart part) => $"{part.Money.Currency.Name}_{part.Money.Amount}/";

        public string Visit(IWeaponDetailContentPart part) => $"{part.Detail.BlueprintId}_1/";

        public string Visit(IArmorDetailContentPart part) => $"{part.Detail.BlueprintId}_1/";

        public string Visit(IAbilityContentPart part) => $"{part.Ability.Type}_1/";

        public string Visit(IPremiumContentPart part) => $"premium_{part.ProductId.Value}/";

        /// <summary>
        /// Adds nothing to the joined text, so an offer made of this part alone has empty content.
        /// </summary>
        public string Visit(IBattlepassPremiumContentPart part) => "";

        public string Visit(IBattlepassPointsContentPart part) => $"battle_pass_points_{part.Amount}/";
    }
}
