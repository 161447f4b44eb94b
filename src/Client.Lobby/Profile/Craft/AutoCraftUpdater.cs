using Client.Screens;
using Client.Tutorials;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Makes creatures, modules and abilities of shards: when the player asks for it, or when he has just got what it takes.</summary>
public sealed class AutoCraftUpdater(
    IAutoCraftWindow window, BusySpinner spinner, IShardsTutorialWindow help, ICommonTooltipPopup tooltips, IRewardContainer rewards,
    Refusals refusals, IViewStateSetter view, BaseViewStateArgs services) : LobbyUpdater
{
    /// <summary>An offer comes where the player has just clicked his rewards away, and he goes on clicking.</summary>
    private const double SecondsToSeeOffer = 1;

    private IInventoryContentViewModel? _currentItem;
    private double _answersFrom;
    private SlotId? _autoEquipSlot;
    private bool _autoCraft;

    /// <summary>The popup sequence waits for it.</summary>
    public bool IsBusy => IsCraftInProgress || window.IsShown;

    /// <summary>Tells the player that nothing was made.</summary>
    public Action<MetaResponse> Refused { get; set; } = response => refusals.Tell(response);

    /// <summary>From the press of the button to the answer.</summary>
    public bool IsCraftInProgress { get; private set; }

    /// <param name="item">What can be made.</param>
    /// <param name="autoCraft">The game offers it by itself.</param>
    /// <param name="autoEquipSlot">Where it is put at once.</param>
    public void ShowCraftPopup(IInventoryContentViewModel item, bool autoCraft, SlotId? autoEquipSlot)
    {
        (_currentItem, _autoCraft, _autoEquipSlot) = (item, autoCraft, autoEquipSlot);
        _answersFrom = autoCraft ? Runtime.Current.Clock.UnscaledTime + SecondsToSeeOffer : 0;
        window.HideTutorialFlags();
        window.Photos = services.FindService(typeof(IProfile3DView)) is IProfile3DView { State: not Profile3DState.Unloaded }
            and IPhotoMaker photos ? photos : null;
        item.FillCraftPanel(window);
        window.Show(tooltips);
    }

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        // Whoever opened it may have closed before.
        if (help.Close.TryGet()) help.Hide();
        if (!window.IsShown) return false;
        if (window.ToMarketButton.TryGet())
        {
            CloseWindow();
            view.SetNewState(new BlackMarketViewState(services));
            return true;
        }

        if (window.Close.TryGet()) CloseWindow();
        else if (window.BuyButton.TryGet() && Runtime.Current.Clock.UnscaledTime >= _answersFrom) CraftItem(model.MetaData!);
        else if (window.HelpWalletButton.TryGet()) help.Show(0);
        return false;
    }

    public override void Show(IMetaData metaData) => window.UpdatePhotos();

    private void CloseWindow()
    {
        window.Hide();
        _autoEquipSlot = null;
    }

    /// <summary>What was made before has to be shown first.</summary>
    private void CraftItem(IMetaData metaData)
    {
        if (IsCraftInProgress || rewards.Rewards.Count > 0 || _currentItem is not { } item) return;
        spinner.Run(async () =>
        {
            IsCraftInProgress = true;
            try
            {
                var response = await item.BuyAsync(metaData, _autoEquipSlot, rewards);
                if (!response.IsSuccess)
                {
                    Refused(response);
                    return;
                }

                if (item is TharnViewModel tharn)
                    services.PrefsDataProvider?.AccountData?.ShardsAutocraftData.ClearTharnData(tharn.BalancePrefix);
                FinishTutorial(item);
            }
            finally
            {
                CloseWindow();
                IsCraftInProgress = false;
            }
        });
    }

    /// <summary>Only what the player has made by his own will shows that he has understood.</summary>
    private void FinishTutorial(IInventoryContentViewModel item)
    {
        var tutorial = services.PrefsDataProvider?.AccountData?.TutorialData;
        switch (window.ActiveTutorial, item)
        {
            case (TutorialFlagType.CraftDetail, WeaponDetailViewModel detail) when _autoCraft:
                tutorial?.AutoCraftedWeaponId = detail.BlueprintId;
                break;
            case (TutorialFlagType.CraftAbility, AbilityViewModel ability) when _autoCraft:
                tutorial?.AutoCraftedAbilityType = ability.AbilityType;
                break;
            case (TutorialFlagType.CraftTharn, TharnViewModel tharn) when _autoCraft:
                tutorial?.AutoCraftedTharnId = tharn.BalancePrefix;
                break;
            case (TutorialFlagType.CraftDetail, WeaponDetailViewModel) or (TutorialFlagType.CraftAbility, AbilityViewModel)
                or (TutorialFlagType.CraftTharn, TharnViewModel):
                services.TutorialModel?.SetFlagAsFinished(window.ActiveTutorial!.Value, TutorialFlagResult.Completed);
                break;
        }
    }
}
