using Client.Purchases;
using Client.Samples;
using Client.Screens;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Made-up offers for samples, one for each way to pay.</summary>
internal static class SampleOffers
{
    public static readonly OfferData[] All =
    [
        new RealOfferData
        {
            Id = "stormcrest", DbId = "offer_stormcrest", Sku = "", RealPrice = 4.99m, Currency = "USD", PriceDiscount = 40, OfferDiscount = 40,
            Grade = OfferGrade.Violet, Duration = TimeSpan.FromHours(28),
            Rewards =
            [
                new TharnRewardContent { TharnDbId = 4, AbilityDbId = 1, Rank = Texts.TharnRank.C }, new TharnShardRewardContent { TharnDbId = 4, ShardRarity = Rarity.Epic, Value = 30 },
                CurrencyRewardContent.Create(TharnCurrency.Soft, 2000),
            ],
        },
        new TharnCurrencyOfferData
        {
            Id = "longneck", DbId = "offer_longneck", Currency = TharnCurrency.Hard, Price = 1200, Duration = TimeSpan.FromHours(6.2),
            Rewards = [new TharnRewardContent { TharnDbId = 4, AbilityDbId = 1, Rank = Texts.TharnRank.C }],
        },
        new AdOfferData
        {
            Id = "video", DbId = "offer_video", AdProgress = 1, AdPrice = 2, Duration = TimeSpan.FromMinutes(40), Grade = OfferGrade.Green,
            Rewards = [CurrencyRewardContent.Create(TharnCurrency.GachaKey, 1)],
        },
    ];
}

/// <summary>One offer alone.</summary>
public sealed class SingleOfferPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var popup = stage.Make<ISingleOfferPopup>();
        popup.ShowOffer(SampleOffers.All[0], SamplePlayer.Create(stage.Game.Catalog, []).Wallet, stage.Make<ICommonTooltipPopup>());
        popup.Show();
    }
}
