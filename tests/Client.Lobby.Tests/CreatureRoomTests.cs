using Client.Screens;
using Client.Testing;
using Client.View;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby.Tests;

public sealed class CreatureRoomTests : IDisposable
{
    private readonly CreatureRoomFixture _room = new();

    private WeaponDetailSlotViewModel Barrel => _room.Alpha.Equipment.WeaponDetailSlots[0];

    public void Dispose() => _room.Dispose();

    /// <summary>While the answer is awaited nothing else is bought; the reward is shown before the room turns to the new level.</summary>
    [Fact]
    public void ALevelIsLookedAtPaidAndSeen()
    {
        _room.Meta.Pay(1000, "soft");
        _room.Frame(() => _room.Creature.PreviewPurchase.Set(_room.Alpha, ProfileAction.LevelUp));
        var answer = _room.Meta.Delay = new TaskCompletionSource();

        _room.Frame(() => _room.Creature.ConfirmPurchase.Set(_room.Alpha, ProfileAction.LevelUp));
        _room.Frame(() => _room.Creature.ConfirmPurchase.Set(_room.Alpha, ProfileAction.LevelUp));
        Assert.True(_room.IsWaiting);
        Assert.Single(_room.Meta.Sent);

        answer.SetResult();
        Assert.False(_room.IsWaiting);
        Assert.Equal(2, _room.Alpha.Level);
        _room.Frame();
        Assert.True(_room.Get<IRewardPopup>().IsShown);
        Assert.Empty(_room.Errors);
    }

    /// <summary>It comes where the player has just clicked his rewards away, and he goes on clicking.</summary>
    [Fact]
    public void AnOfferIsSeenBeforeItCanBeTaken()
    {
        _room.Answer<IAutoCraftWindow>(nameof(IAutoCraftWindow.Close), new UIMessage());
        _room.Meta.Pay(1000, "soft");
        _ = _room.Alpha.UpgradeAsync(_room.Meta, null, null);
        CloseRewards(1);
        _room.Meta.Pay(30, _room.Alpha.BlueprintId + "_shard");
        CloseRewards(2);
        var offer = _room.Get<IAutoCraftWindow>();
        Assert.True(offer.IsShown);
        var sent = _room.Meta.Sent.Count;

        _room.Frame(offer.BuyButton.Set);
        Assert.Equal(sent, _room.Meta.Sent.Count);
        _room.Frame(seconds: 1);
        _room.Frame(offer.BuyButton.Set);
        Assert.Equal(sent + 1, _room.Meta.Sent.Count);

        void CloseRewards(int count)
        {
            _room.Answer<IRewardPopup>(nameof(IRewardPopup.ShowCount), count);
            for (var frame = 0; frame < 5; frame++) _room.Frame();
        }
    }

    [Fact]
    public void AnOfferTakesThePlaceOfARewardAtOnce()
    {
        var reward = _room.Get<IRewardPopup>();
        _room.Meta.Pay(1000, "soft");
        _room.Frame(() => _room.Creature.PreviewPurchase.Set(_room.Alpha, ProfileAction.LevelUp));
        _room.Frame(() => _room.Creature.ConfirmPurchase.Set(_room.Alpha, ProfileAction.LevelUp));
        _room.Frame();
        _room.Meta.Pay(30, _room.Alpha.BlueprintId + "_shard");
        _room.Answer<IRewardPopup>(nameof(IRewardPopup.ShowCount), 1);
        while (reward.IsShown) _room.Frame(reward.Close.Set);
        Assert.True(_room.Get<IAutoCraftWindow>().IsShown);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ARefusalCostsNothingAndLeavesNoSpinner(bool isCut)
    {
        _room.Meta.Pay(isCut ? 1000 : 1, "soft");
        var money = _room.Meta.LatestPlayerSnapshot!.Wallet.Soft;
        _room.Meta.IsCut = isCut;

        _room.Frame(() => _room.Creature.PreviewPurchase.Set(_room.Alpha, ProfileAction.LevelUp));
        _room.Frame(() => _room.Creature.ConfirmPurchase.Set(_room.Alpha, ProfileAction.LevelUp));

        Assert.False(_room.IsWaiting);
        _room.Meta.IsCut = false;
        _room.Meta.GetPlayerSnapshot(true);
        Assert.Equal((1, money), (_room.Alpha.Level, _room.Meta.LatestPlayerSnapshot.Wallet.Soft));
    }

    /// <summary>While the client looks for the backend, a word about anything else would not be seen.</summary>
    [Fact]
    public void WhatWasLostWithTheLinkIsSaidOnceTheRoomIsSeenAgain()
    {
        var message = WatchedScreen.Create<IProfileMessage>();
        var told = ((WatchedScreen)(object)message).Told;
        _room.Answer<IProfileWindow>("Message", message);
        _room.Meta.Pay(1000, "soft");
        var answer = _room.Meta.Delay = new TaskCompletionSource();
        _room.Frame(() => _room.Creature.ConfirmPurchase.Set(_room.Alpha, ProfileAction.LevelUp));

        _room.Meta.IsCut = true;
        _room.IsLinked = false;
        _room.Frame();
        answer.SetResult();
        _room.Frame();
        Assert.Empty(told);

        _room.IsLinked = true;
        _room.Frame();
        Assert.Equal("store.error.noanswer", told[nameof(IProfileMessage.SendSmallMessage)]![0]);
    }

    [Fact]
    public void WhoLeavesBeforeTheAnswerTakesNoSpinnerAlong()
    {
        _room.Meta.Pay(1000, "soft");
        var answer = _room.Meta.Delay = new TaskCompletionSource();
        _room.Frame(() => _room.Creature.ConfirmPurchase.Set(_room.Alpha, ProfileAction.LevelUp));

        _room.State.SetEquipmentState(new EquipmentPlace(EquipmentType.Ability, new SlotId(0, 1), new SlotId(0, 1), _room.Alpha.Id));
        _room.Frame();
        Assert.True(_room.IsWaiting);
        answer.SetResult();
        Assert.False(_room.IsWaiting);
    }

    /// <summary>From a module's slot over the creature's story back to the module, and on to the creature.</summary>
    [Fact]
    public void TheBackKeyLeadsTheWayBackThatThePlayerCame()
    {
        _room.Meta.Pay(1000, "soft");
        _room.Frame(() => _room.Window.TharnDescription.WeaponDetailSlotSelected.Set(Barrel));
        _room.Frame();
        Assert.Equal("meta_weapon", _room.Told<ITharnSpinnerPopup>(nameof(IExtendedWindow.TrackHeatmap))![1]);
        var detail = Barrel.GetInventoryPage().Store.Single();
        _room.Frame(() => _room.Window.Inventory.ItemSelected.Set(detail));
        _room.Frame(() => _room.Window.TharnDescription.TharnInfo.Set(_room.Alpha.Id, default));
        _room.Frame();

        WindowActionsStack.PlayLast();
        _room.Frame();
        _room.Frame(() => _room.Window.WeaponDescription.ActionPanel.PreviewPurchase.Set(detail, ProfileAction.Buy));
        WindowActionsStack.PlayLast();
        WindowActionsStack.PlayLast();
        _room.Frame();
        _room.Frame(() => _room.Creature.ConfirmPurchase.Set(_room.Alpha, ProfileAction.LevelUp));

        Assert.Equal(2, _room.Alpha.Level);
        Assert.Empty(_room.Errors);
    }

    /// <summary>It tells the same of the player as before.</summary>
    [Fact]
    public void ANewLinkLeavesOpenWhatThePlayerLooksAt()
    {
        _room.Frame(() => _room.Creature.PreviewPurchase.Set(_room.Alpha, ProfileAction.LevelUp));

        _room.Meta.Reconnect();
        _room.Frame();
        Assert.Equal(true, _room.Told<IProfileWindow>(nameof(IProfileWindow.SetConfirmation))![0]);

        _room.Meta.Pay(1, "soft");
        _room.Frame();
        Assert.Equal(false, _room.Told<IProfileWindow>(nameof(IProfileWindow.SetConfirmation))![0]);
    }

    /// <summary>What is opened from the bar lies above the room, and is not taken for the way back from a story or a price.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheStoreOpensOverWhateverTheRoomIsAbout(bool isStory)
    {
        _room.Frame(() =>
        {
            if (isStory) _room.Window.TharnDescription.TharnInfo.Set(_room.Alpha.Id, default);
            else _room.Creature.PreviewPurchase.Set(_room.Alpha, ProfileAction.LevelUp);
        });
        _room.Frame();
        _room.Answer<IMetaUpBarWindow>(nameof(IMetaUpBarWindow.Bank), true);
        _room.Frame();
        _room.Answer<IMetaUpBarWindow>(nameof(IMetaUpBarWindow.Bank), false);
        _room.Frame();
        Assert.Equal((true, false), Shown());
        WindowActionsStack.PlayLast();
        _room.Frame();
        Assert.Equal((false, true), Shown());

        (bool Store, object? Name) Shown() =>
            (_room.Get<IStoreWindow>().IsShown, _room.Told<IMetaUpBarWindow>("set_" + nameof(IMetaUpBarWindow.ShowsWindowName))![0]);
    }

    /// <summary>The store lies above the room, and an offer may bring the creature whose weapon is looked at.</summary>
    [Fact]
    public void WhatIsLookedAtInTheStoreMayComeToThePlayerMeanwhile()
    {
        _room.State.SetEquipmentState(new EquipmentPlace(EquipmentType.WeaponDetail, Barrel.Id, new SlotId(0, 1), new ContentId("alpha")));
        _room.Frame();
        _room.Meta.Change(static (player, analytics) =>
            player.Inventory.GrantTharn(analytics, player.Inventory.FindAllTharn()[0].TharnBlueprintId, null));
        Assert.Null(_room.Meta.Inventory.FindTharn(new ContentId("alpha")));

        _room.Frame();

        Assert.Empty(_room.Errors);
    }

    /// <summary>Whoever buys amber above the room finds his creature where it was.</summary>
    [Theory]
    [InlineData("meta_profile", false)]
    [InlineData("meta_quests", true)]
    public void OnlyTheCreatureRoomKeepsItsStageAfterARewardFromElsewhere(string place, bool isStageLeft)
    {
        var (popup, stage) = (WatchedScreen.Create<IRewardPopup>(), WatchedScreen.Create<IProfile3DView>());
        ((WatchedScreen)(object)stage).Answers["get_State"] = Profile3DState.Activated;
        var rewards = new RewardPopupUpdater(
            popup, WatchedScreen.Create<IJokerPopup>(), WatchedScreen.Create<ICommonTooltipPopup>(), WatchedScreen.Create<IWindowsStack>(),
            new Place(place, ""), new LeftRewards(), stage);
        rewards.ShowNewItems([CurrencyRewardContent.Create(TharnCurrency.Hard, 100)], "", "", disable3dViewOnClose: true);
        rewards.Act(null!, null!);
        Assert.True(rewards.IsShown);

        popup.Close.Set();
        rewards.Act(null!, null!);

        Assert.False(rewards.IsShown);
        Assert.Equal(isStageLeft, ((WatchedScreen)(object)stage).Told.ContainsKey(nameof(IProfile3DView.DisableView)));
    }

    /// <summary>As when the leader of a squad presses "Play" while somebody still looks at his reward.</summary>
    [Fact]
    public void NoStageIsLeftBehindHoweverAPlaceIsLeft()
    {
        var stage = WatchedScreen.Create<IProfile3DView>();
        ((WatchedScreen)(object)stage).Answers["get_State"] = Profile3DState.Activated;
        using var quests = new PlaceFixture<QuestsViewState>(
            new Tharn.Meta.Tests.TestCatalog(), static args => new QuestsViewState(args), stage: stage);
        Assert.DoesNotContain(nameof(IProfile3DView.DisableView), ((WatchedScreen)(object)stage).Told.Keys);
        quests.Return(static args => new QuestsViewState(args));
        Assert.Contains(nameof(IProfile3DView.DisableView), ((WatchedScreen)(object)stage).Told.Keys);
    }

    /// <summary>Who buys for a slot in which somebody stands is told who had to go.</summary>
    [Fact]
    public void ABoughtCreatureSaysWhosePlaceItHasTaken()
    {
        var message = WatchedScreen.Create<IProfileMessage>();
        _room.Answer<IProfileWindow>("Message", message);
        _room.Meta.Pay(100000, "soft");
        _room.Meta.Pay(100000, "hard");
        _room.Frame();
        var (former, offered) = (_room.Alpha.Id, _room.Meta.Inventory.AllTharnInStore.First(static tharn => tharn.CanPurchaseWithMoney));

        _room.Frame(() => _room.Creature.ConfirmPurchase.Set(offered, ProfileAction.Buy));
        _room.Frame();
        Assert.True(_room.Get<IRewardPopup>().IsShown);
        _room.Frame(() => _room.Get<IRewardPopup>().Close.Set());
        _room.Frame();

        Assert.NotEqual(former, _room.Meta.Inventory.DropTeam[0].ContentId);
        Assert.Equal("profile.tooltip.replaced", ((WatchedScreen)(object)message).Told[nameof(IProfileMessage.SendSmallMessage)]![0]);
    }

    [Fact]
    public void ModulesAreBoughtIntoTheirSlotAndSwapped()
    {
        _room.Meta.Pay(1000, "soft");
        _ = _room.Alpha.UpgradeAsync(_room.Meta, null, null);
        _room.Frame(() => _room.Window.TharnDescription.WeaponDetailSlotSelected.Set(Barrel));
        _room.Frame();

        var detail = Barrel.GetInventoryPage().Store.Single();
        _room.Frame(() => _room.Window.WeaponDescription.ActionPanel.ConfirmPurchase.Set(detail, ProfileAction.Buy));
        Assert.Equal("long_barrel", Barrel.Content!.BlueprintId);

        _room.Frame();
        _room.Get<IRewardPopup>().Hide();
        _room.Frame();
        var first = Barrel.GetInventoryPage().Bag.Single(item => !item.IsEquipped);
        _room.Frame(() => _room.Window.Buttons.ChooseInSlot.Set(first));
        Assert.Equal(first.Id, Barrel.ContentId);
        Assert.Contains(Barrel.GetInventoryPage().Bag, item => item.BlueprintId == "long_barrel");
    }
}
