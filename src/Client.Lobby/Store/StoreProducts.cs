using Client.Purchases;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>What of the catalog the platform's store sells, with the store's own prices. What it does not know is left out.</summary>
public static class StoreProducts
{
    extension(IPurchase purchase)
    {
        /// <param name="inShop">Else those that come with offers.</param>
        public List<PremiumProductData> GetPremiumProducts(TharnPlayerSnapshot player, bool inShop = true) =>
        [
            .. from premium in player.Shop.PremiumBlueprints
               where premium.InShop == inShop
               let product = purchase.FindProduct(premium.Sku)
               where product is not null
               select new PremiumProductData(
                   premium.ProductId.Value, premium.Sku, premium.Duration, premium.Rarity, product.Price, product.WritePrice(premium.DollarPrice)),
        ];

        public List<BattlePassProductData> GetBattlePassProducts(TharnPlayerSnapshot player) =>
        [
            .. from season in player.Shop.BattlepassSeasons
               let product = purchase.FindProduct(season.Sku)
               where product is not null
               select new BattlePassProductData(season.Sku, season.Sku, product.Price, product.WritePrice(season.DollarPrice)),
        ];

        private IPurchaseProduct? FindProduct(string sku) => purchase.AvailableProducts.FirstOrDefault(product => product.Sku == sku);
    }
}
