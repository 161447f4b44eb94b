using Client.Purchases;
using Client.Samples;
using Client.Screens;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The store with something of everything, open at amber.</summary>
public class StoreSample : ScreenSample
{
    public override bool IsOverLobby => true;

    protected virtual StoreTab Tab => StoreTab.Bank;

    public override void Show(SampleStage stage)
    {
        var (game, wallet) = (stage.Game, SamplePlayer.Create(stage.Game.Catalog, []).Wallet);
        var store = stage.Open<IStoreWindow>();
        store.Initialize(
            new StoreView(
                [
                    Pack(1, 0.99m, 100, 0), Pack(2, 4.99m, 520, 100), Pack(3, 9.99m, 1100, 200, isPopular: true),
                    Pack(4, 19.99m, 2300, 400),
                    Pack(5, 49.99m, 6000, 1000, isBest: true),
                ],
                [.. Finds(game)],
                [
                    new PremiumProductData("premium_7", "premium_7", 1.99m, "1.99 USD", TimeSpan.FromDays(7), Rarity.Common),
                    new PremiumProductData("premium_30", "premium_30", 4.99m, "4.99 USD", TimeSpan.FromDays(30), Rarity.Rare),
                ],
                false, game.Catalog.PremiumConfig, [.. SampleOffers.All], wallet, 10),
            stage.Make<ICommonTooltipPopup>());
        store.UpdateRegularChest(RegularGiftKind.Free, TimeSpan.Zero);
        store.UpdateStoreRandomTimer(new TimeSpan(23, 59, 40), false);
        store.SetHasNewOffersNotification(true);
        store.SelectTab(Tab, true);
        SampleBar.Show(stage, "");
        stage.EachFrame(() => store.UpdateView(SampleOffers.All, wallet, SampleOffers.Now));
    }

    private static BankProductData Pack(int index, decimal price, int amount, int bonus, bool isPopular = false, bool isBest = false) =>
        new($"amber{index}", "", $"amber_{index}", index, price, $"{price} USD", amount, bonus, "", bonus > 0, isBest, isPopular);

    private static IEnumerable<StoreRandomSlotData> Finds(GameContent game)
    {
        foreach (var (index, name) in new[] { "clubtail", "quillback", "fenwalker" }.Index())
        {
            var tharn = game.Catalog.Tharns.First(one => one.Name == name);
            yield return new StoreRandomSlotData(index)
            {
                IsAvailable = true, RewardRarity = tharn.ShardRarity, PriceDiscount = 20, IsPurchased = index == 2,
                Price = new PriceData(22000, 1372858, CurrencyType.Soft, Rarity.Common, TharnCurrency.Soft),
                Reward = new TharnShardRewardContent { TharnDbId = tharn.TharnDbId, Value = 100, OwnedCount = 2120 },
            };
        }

        yield return new StoreRandomSlotData(3)
        {
            IsAvailable = true, Reward = CurrencyRewardContent.Create(TharnCurrency.GachaKey, 3),
            Price = new PriceData(600, 28460, CurrencyType.Hard, Rarity.Common, TharnCurrency.Hard),
        };
        yield return new StoreRandomSlotData(4)
        {
            IsAvailable = true, Reward = CurrencyRewardContent.Create(TharnCurrency.Soft, 30000),
            Price = new PriceData(1900, 28460, CurrencyType.Hard, Rarity.Common, TharnCurrency.Hard),
        };
    }
}

public sealed class StoreFindsSample : StoreSample
{
    protected override StoreTab Tab => StoreTab.StoreRandom;
}

public sealed class StoreOffersSample : StoreSample
{
    protected override StoreTab Tab => StoreTab.RealOffers;
}

/// <summary>The question before a find is bought.</summary>
public sealed class StoreRandomPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var tharn = stage.Game.Catalog.Tharns.First(one => one.Name == "clubtail");
        stage.Make<IStoreRandomPopup>().Show(
            new StoreRandomSlotData(0)
            {
                IsAvailable = true, Price = new PriceData(22000, 1372858, CurrencyType.Soft, Rarity.Common, TharnCurrency.Soft),
                Reward = new TharnShardRewardContent
                {
                    TharnDbId = tharn.TharnDbId, Value = 100, OwnedCount = 2120,
                    ShardRarity = tharn.ShardRarity
                },
            },
            stage.Make<ICommonTooltipPopup>());
    }
}
