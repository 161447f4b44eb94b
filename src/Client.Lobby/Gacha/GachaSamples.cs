using Client.Purchases;
using Client.Samples;
using Client.Screens;
using Nexarch.Domain.Model;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The black market with containers of all sorts.</summary>
public sealed class BlackMarketSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var (market, container) = (stage.Open<IBlackMarketWindow>(), SampleContainer.Create(stage.Game));
        market.SetContainers(
        [
            container with
            {
                Rewards = [.. container.Rewards.Take(6)],
                Kind = "short", DbId = 1, IsScheduled = true, HasSpinLimit = true, ScheduleEntryMaxSpins = 3, TotalSpinCount = 1,
                KeysPrice = 5, IsDisplaySuper = true,
                ScheduleEntryDateRange = new DateRange(DateTime.UtcNow, DateTime.UtcNow.AddHours(167)),
            },
            container,
        ]);
        SampleBar.Show(stage, "gacha.blackmarket", hasKeys: true);
        stage.EachFrame(() => market.UpdateScheduledContainersTimer(DateTime.UtcNow));
    }
}

/// <summary>One container that is there for a short time, looked into.</summary>
public sealed class GachaKeyContainerPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var popup = stage.Open<IGachaKeyContainerPopup>();
        var data = SampleContainer.Create(stage.Game) with
        {
            Kind = "short",
            DbId = 1,
            KeysWallet = 288,
            IsScheduled = true,
            HasSpinLimit = true,
            ScheduleEntryMaxSpins = 100,
            ScheduleEntryDateRange = new DateRange(DateTime.UtcNow, DateTime.UtcNow.AddHours(167)),
        };
        popup.SetContainerData(data);
        popup.SetContainerRewards(data.Rewards, stage.Make<ICommonTooltipPopup>());
        popup.SetFreeContainer();
        stage.EachFrame(() => popup.UpdateScheduledContainerTimer(DateTime.UtcNow));
    }
}

/// <summary>Keys for money.</summary>
public sealed class GachaKeysPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var popup = stage.Open<IGachaKeysPopup>();
        popup.SetKeysCurrency(288);
        popup.InitializeProducts([Keys(1, 1, "0.99 USD"), Keys(2, 6, "4.99 USD"), Keys(3, 15, "49.99 USD")], 1);
    }

    private static BankProductData Keys(int index, int amount, string price) =>
        new($"keys{index}", "", $"keys_{index}", index, 0, price, amount, 0, "", false, false, false);
}

/// <summary>Videos for rewards.</summary>
public sealed class CinemaPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var popup = stage.Open<ICinemaPopup>();
        popup.SetView(
            true, 3,
            [
                CurrencyRewardContent.Create(TharnCurrency.Soft, 3000), CurrencyRewardContent.Create(TharnCurrency.GachaKey, 1),
                CurrencyRewardContent.Create(TharnCurrency.Hard, 5),
            ],
            stage.Make<ICommonTooltipPopup>());
        popup.UpdateTimer(TimeSpan.FromHours(23.9));
    }
}

/// <summary>The question whether to open a joker.</summary>
public sealed class JokerPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) => stage.Open<IJokerPopup>();
}

internal static class SampleContainer
{
    public static BlackMarketContainerViewData Create(GameContent game) => new()
    {
        Kind = "market", KeysWallet = 288, KeysPrice = 1, StepsLeftToSuperSpin = 4, StepsTotalToSuperSpin = 9,
        Rewards =
        [
            .. game.Catalog.Tharns.Take(9).Select(tharn => new TharnShardRangeRewardContent
            {
                TharnDbId = tharn.TharnDbId, ShardRarity = tharn.ShardRarity, MinValue = 30, MaxValue = 60,
            }),
            CurrencyRangeRewardContent.Create(TharnCurrency.Soft, 1000, 3000),
            CurrencyRangeRewardContent.Create(TharnCurrency.Hard, 10, 10),
        ],
    };
}
