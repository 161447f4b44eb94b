using Client.Purchases;
using Client.Samples;
using Client.Screens;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Made-up offers for samples, one for each way to pay.</summary>
internal static class SampleOffers
{
    public static readonly DateTimeOffset Now = DateTimeOffset.UnixEpoch;

    public static readonly OfferData[] All =
    [
        new RealOfferData("", 4.99m, "USD", 40, 40)
        {
            Id = "stormcrest", DbId = "offer_stormcrest", Grade = OfferGrade.Violet, EndsAt = Now.AddHours(167),
            Rewards =
            [
                new TharnRewardContent { TharnDbId = 10, AbilityDbId = 1, Rank = Texts.TharnRank.C },
                new TharnShardRewardContent { TharnDbId = 10, ShardRarity = Rarity.Epic, Value = 160 },
                CurrencyRewardContent.Create(TharnCurrency.Soft, 30000),
            ],
        },
        new TharnCurrencyOfferData(TharnCurrency.Hard, 12000, 0)
        {
            Id = "longneck", DbId = "offer_longneck", EndsAt = Now.AddHours(6.2),
            Rewards = [new TharnRewardContent { TharnDbId = 10, AbilityDbId = 1, Rank = Texts.TharnRank.C }],
        },
        new AdOfferData(1, 2)
        {
            Id = "video", DbId = "offer_video", EndsAt = Now.AddMinutes(40), Grade = OfferGrade.Green,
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
        popup.Update(SampleOffers.All, SamplePlayer.Create(stage.Game.Catalog, []).Wallet, SampleOffers.Now);
    }
}
