using System.Numerics;
using Client.Content;
using Client.Lobby;
using Client.Lobby.Tests;
using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model.News;
using Tharn.Meta;
using Tharn.Meta.Tests;
using Tharn.Sim.Physics.Objects;

namespace Tharnfall.Tests;

public sealed class RewardPopupTests : IDisposable
{
    private readonly StagedScreens _screens = new();
    private readonly IRewardPopup _popup;
    private readonly ICommonTooltipPopup _tooltips;

    public RewardPopupTests()
    {
        (_popup, _tooltips) = (_screens.Stage.Open<IRewardPopup>(), _screens.Stage.Make<ICommonTooltipPopup>());
        _popup.SetCloseButton(true);
    }

    private Button CloseButton => _screens.UiRoot.GetComponentInChildren<RewardPopupWidget>()!.CloseButton;

    public void Dispose()
    {
        Assert.Empty(_screens.Errors);
        _screens.Dispose();
    }

    [Fact]
    public void TheSameCellsShowOneRewardAfterTheOther()
    {
        Show();
        var count = _screens.UiRoot.GetComponentsInChildren<RectTransform>(true).Count;
        for (var time = 0; time < 20; time++) Show();
        Assert.Equal(count, _screens.UiRoot.GetComponentsInChildren<RectTransform>(true).Count);

        void Show() => this.Show([.. SampleRewards.OneOfEach(_screens.Stage.Game)]);
    }

    /// <summary>It has the screen for itself: else old cards would take the clicks.</summary>
    [Fact]
    public void NothingIsLeftOfTheLastRewardsUnderANewCreature()
    {
        Show(CurrencyRewardContent.Create(TharnCurrency.Soft, 50));
        _screens.Wait(1);
        Assert.NotEmpty(_screens.UiRoot.GetComponentsInChildren<RewardItemContainerWidget>());
        _popup.SetTharnReward(1, "");
        Assert.Empty(_screens.UiRoot.GetComponentsInChildren<RewardItemContainerWidget>());
    }

    [Fact]
    public void AClickGoesOnOnlyOnceTheRewardsWereSeen()
    {
        Show(CurrencyRewardContent.Create(TharnCurrency.Soft, 50));
        _screens.Wait(0.7);
        CloseButton.Click();
        Assert.False(_popup.Close.TryGet());
        _screens.Wait(0.3);
        CloseButton.Click();
        Assert.True(_popup.Close.TryGet());

        _popup.StartCloseAnimation();
        _screens.Wait(0.4);
        Assert.False(_popup.NeedHideWindow);
        _screens.Wait(0.2);
        Assert.True(_popup.NeedHideWindow);
    }

    /// <summary>Most people click in the middle, where the only card lies.</summary>
    [Fact]
    public void ACardThatHasToldWhatItIsHoldsNobodyUp()
    {
        Show(CurrencyRewardContent.Create(TharnCurrency.Soft, 50));
        _screens.Wait(2);
        var card = _screens.UiRoot.GetComponentInChildren<RewardItemContainerWidget>()!.Button.Rect!.ScreenBounds;
        _screens.Runtime.Input.MoveMouse(new Vector2(card.X + card.Z, card.Y + card.W) / 2, default);
        var first = Click();
        Assert.InRange(_tooltips.SmallTooltip.TooltipRect.ScreenBounds.Z, 1, card.X);
        Assert.Equal([(true, false), (false, true)], new[] { first, Click() });

        (bool IsTold, bool IsClosed) Click()
        {
            _screens.Wait(1);
            _screens.Runtime.Input.SetKey(Key.MouseLeft, true);
            _screens.Wait(0.05);
            _screens.Runtime.Input.SetKey(Key.MouseLeft, false);
            _screens.Wait(0.05);
            return (_tooltips.IsShown, _popup.Close.TryGet());
        }
    }

    /// <summary>It goes on with what lies on top, and with nothing below that. What a card tells holds nobody up.</summary>
    [Fact]
    public void TheKeyThatLeavesTheResultsGoesOnHereToo()
    {
        Show([.. _screens.Stage.Game.Catalog.Tharns.Take(7).Select(static tharn => RewardParser.CreateTharnReward(tharn, false))]);
        var level = _screens.Stage.Open<IPlayerLevelUpPopup>();
        _screens.Wait(4);
        Assert.Equal((true, false), Press());
        level.Hide();
        foreach (var cell in _screens.UiRoot.GetComponentsInChildren<RewardItemContainerWidget>())
        {
            cell.Button.Click();
            Assert.Equal((false, true), Press());
        }

        (bool IsLevelClosed, bool AreRewardsClosed) Press()
        {
            _screens.Runtime.Input.SetKey(Key.Space, false);
            _screens.Wait(0.05);
            _screens.Runtime.Input.SetKey(Key.Space, true);
            _screens.Wait(0.05);
            return (level.Close.TryGet(), _popup.Close.TryGet());
        }
    }

    /// <summary>Between rewards comes what there is only to read.</summary>
    [Fact]
    public void TheSameKeysGoOnFromNewsAndFromTheEndOfASeason()
    {
        var (news, league, season) = (_screens.Stage.Make<INewsPopup>(), _screens.Stage.Make<ILeagueResetPopup>(),
            _screens.Stage.Make<IBattlePassTechPopup>());
        AssertGoesOn(news.Close, news, () => news.SetData(new NewsData(new NewsItem(
            new NewsItemId("storms"), new ReadonlyBundle(new Dictionary<BundlePath, BundleValue>(), copyOnWrite: false)))));
        AssertGoesOn(league.Close, league, () => league.Show("league_ancient", 3500));
        AssertGoesOn(season.Close, season, () => season.SetBattlePassEnd(true, 8, 8, hasRewards: true));

        void AssertGoesOn(UIMessage close, IExtendedWindow popup, Action fill)
        {
            foreach (var key in (Key[])[Key.Space, Key.Enter])
            {
                popup.Show();
                fill();
                _screens.Wait(1);
                _screens.Runtime.Input.SetKey(key, true);
                _screens.Wait(0.05);
                _screens.Runtime.Input.SetKey(key, false);
                Assert.True(close.TryGet());
                popup.Hide();
            }
        }
    }

    [Fact]
    public void AJokerIsOpenedOnceAndThenHoldsWhatItBrought()
    {
        Show(new JokerRewardContent { ItemId = 7, AdPlacement = "chest" }, new JokerRewardContent { ItemId = 9 });
        _popup.FirstJokerClick();
        Assert.True(_popup.JokerClick.TryGet(out var id, out var placement));
        Assert.Equal((7, "chest"), (id, placement));

        _popup.OpenJoker(7, CurrencyRewardContent.Create(TharnCurrency.Hard, 321));
        Assert.Contains("321", _screens.UiRoot.GetComponentsInChildren<Text>(true).Select(text => text.Value));
        _popup.FirstJokerClick();
        Assert.True(_popup.JokerClick.TryGet(out id, out _));
        Assert.Equal(9, id);
        _popup.DisposeAllJokers();
        Assert.False(_popup.IsJokerAvailable);
    }

    /// <summary>Each kind, and every creature and item that there is: to have, or to buy from now on.</summary>
    [Theory]
    [InlineData("English")]
    [InlineData("German")]
    public void ARewardExplainsItself(string language)
    {
        LocalizationWrapper.SetLanguage(language);
        foreach (var rewards in FindAll().Chunk(14))
        {
            Show(rewards);
            _screens.Wait(2);
            foreach (var cell in _screens.UiRoot.GetComponentsInChildren<RewardItemContainerWidget>())
            {
                _tooltips.Hide();
                var isJoker = cell.Button.Name.EndsWith("Jocker", StringComparison.Ordinal);
                cell.Button.Click();
                _screens.Wait(0.05);
                Assert.Equal(!isJoker, _tooltips.IsShown);
                var words = _screens.UiRoot.GetComponentsInChildren<Text>().Select(static text => text.Value);
                Assert.DoesNotContain("KEY NOT FOUND", string.Join('\n', words));
            }
        }
    }

    /// <summary>Ability, weapon, health, the faction's defence, damage, the faction's attack and the highest rank.</summary>
    [Fact]
    public void ACreatureTellsAllSevenThings()
    {
        Show(RewardParser.CreateTharnReward(_screens.Stage.Game.Catalog.Tharns.First(), false));
        _screens.Wait(2);
        _screens.UiRoot.GetComponentInChildren<RewardItemContainerWidget>()!.Button.Click();
        _screens.Wait(0.05);
        Assert.Equal(7, _tooltips.ItemTooltip.Stats.Count(static row => row.IsActiveAndEnabled));
    }

    /// <summary>Tall ones carry their head at the upper edge of their picture.</summary>
    [Fact]
    public void NoTagCoversACreaturesHead()
    {
        Show(RewardParser.CreateTharnReward(_screens.Stage.Game.Catalog.Tharns.First(), true));
        _screens.Wait(2);
        var picture = _screens.UiRoot.GetComponentInChildren<TharnItemWidget>()!.GetComponentInChildren<Image>()!;
        var tag = _screens.UiRoot.GetComponentsInChildren<Text>().Single(static text => text.Value == "For sale");
        Assert.True(picture.Rect!.ScreenBounds.W <= tag.Rect!.ScreenBounds.Y);
    }

    /// <summary>Else he would believe that he has it.</summary>
    [Fact]
    public void ALevelTicksOnlyTheCreatureThatThePlayerHas()
    {
        using var meta = new PlayedMetaData(new TestCatalog(_screens.Stage.Game.Catalog.Raw)
            .With("sprinter_showcase", ("required_player_level", 2)).With("emberjaw_showcase", ("required_player_level", 3)));
        var rewards = new Dictionary<int, List<BaseRewardContent>> { [2] = [], [3] = [] };
        RewardsHelper.CollectRewardsOnPlayerLevelUp(meta, meta.LatestPlayerSnapshot!.Experiments, rewards, isRewardPopup: false);
        _screens.Stage.Open<IPlayerProfileWindow>().SetRewardsByLevel(rewards, 3, _tooltips);
        Assert.Equal([true, false], _screens.UiRoot.GetComponentsInChildren<RewardItemContainerWidget>()
            .Select(static cell => cell.GetComponentsInChildren<Image>().Any(static image => image.Name == "Collected")));
    }

    /// <param name="places">Creatures and abilities are for offers; the rest may be a quest's or a season's reward as well.</param>
    [Theory]
    [InlineData("currency", "soft", 3)]
    [InlineData("currency", "gacha_key", 3)]
    [InlineData("currency", "bruiser_shard", 3)]
    [InlineData("weapon_detail", "barrel_rifled", 3)]
    [InlineData("armor_detail", "plate_ribbed", 3)]
    [InlineData("premium", "premium_7", 3)]
    [InlineData("battlepass", "bp_premium", 3)]
    [InlineData("battlepass", "points", 3)]
    [InlineData("tharn", "bruiser", 1)]
    [InlineData("ability", "nova/stormcrest", 1)]
    public void WhatACatalogMayPromiseHasACard(string category, string thing, int places)
    {
        using var meta = new PlayedMetaData(new TestCatalog(_screens.Stage.Game.Catalog.Raw)
            .Set("battle_pass/reqlevel", 1).With("season_8", ("end_at", "01-01-2031")).Content("promise", "promised", category, thing));
        var known = meta.Catalog;
        var (tharns, weapons, armors, premiums) =
            (known.Tharns, known.WeaponDetails, known.ArmorDetails, known.PremiumConfig.PremiumBlueprints);
        Validated<IEnumerable<IContentPart>>[] promises =
        [
            OfferContent.Create(known.Raw, "promise", tharns, weapons, armors, premiums).Map(offer => offer.Parts.Cast<IContentPart>()),
            QuestContent.Create(known.Raw, tharns, weapons, armors, premiums, "promise").Map(quest => quest.Parts.AsEnumerable()),
            BattlepassContent.Create(known.Raw, "promise", tharns, weapons, armors, premiums).Map(level => level.Parts.AsEnumerable()),
        ];
        var rewards = promises.Where(static promise => promise.IsSuccess)
            .SelectMany(promise => promise.Value, (_, part) => part.Accept(new OfferRewardsParser(meta))!).ToArray();

        Show(rewards);
        var cells = _screens.UiRoot.GetComponentsInChildren<RewardItemContainerWidget>();
        Assert.Equal(places, cells.Count(static cell => cell.GetComponentsInChildren<PoolObject>(true).Count > 1));
    }

    private IEnumerable<BaseRewardContent> FindAll()
    {
        var (game, forSale) = (_screens.Stage.Game, new LockInfo(LockReason.LockedByPurchase));
        return
        [
            .. SampleRewards.OneOfEach(game),
            .. game.Catalog.Tharns.SelectMany(tharn => new[] { true, false }, RewardParser.CreateTharnReward),
            .. game.TharnDb.GetAllWeaponDetailSettings().Select(part => new WeaponDetailRewardContent
            {
                DbId = part.DbId, Rarity = Rarity.Rare, Type = WeaponDetailType.Scope, OwnerTharnDbId = 3, Lock = forSale,
            }),
            .. game.TharnDb.GetAllArmorDetailSettings().Select(part => new ArmorDetailRewardContent
            {
                DbId = part.DbId, Rarity = Rarity.Epic, Type = ArmorDetailType.Implant, OwnerTharnDbId = 3, OwnerTharnIsBought = true,
                Lock = forSale,
            }),
            .. game.TharnDb.GetAbilitiesSettings().Where(static ability => ability.Ui is not null)
                .Select(static ability => new AbilityRewardContent
                {
                    DbId = ability.Id, OwnerTharnDbId = 3, DescriptionStats = [12, 2.5, 1800],
                }),
        ];
    }

    private void Show(params BaseRewardContent[] rewards) =>
        _popup.SetItemRewards(rewards, _tooltips, "shop.header", "common.your.reward", true);
}
