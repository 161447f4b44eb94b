using Client.Tutorials;
using Session.Models;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Base of the hints in the creature room. Each of the room's states makes its own.</summary>
public abstract class ProfileTutorialUpdater(TutorialScreens screens, IProfileWindow profileWindow) : MetaTutorialUpdater(screens)
{
    /// <summary>The player has looked at what was made of shards for him. Once he leaves, he knows where it is.</summary>
    private TutorialFlagType? _viewed;

    protected IProfileWindow Window => profileWindow;

    public override void Exit()
    {
        if (_viewed is { } type) Complete(type);
        base.Exit();
    }

    protected override void HideTutorial()
    {
        base.HideTutorial();
        profileWindow.HideAllTutorialFlags();
    }

    /// <param name="type">The hint that leads to it.</param>
    /// <param name="crafted">Its name in the catalog; null for nothing.</param>
    protected void WatchCrafted(TutorialFlagType type, string? crafted)
    {
        if (string.IsNullOrEmpty(crafted)) return;
        if (CurrentFlag is { MetaSettings.IsAutoCrafted: true } flag && flag.Settings.Type == type
            && Window.Inventory.ItemSelected.TryGet(out var item) && item.Id.ShopId == crafted)
        {
            _viewed = type;
        }

        if (Window.Buttons.ChooseInSlot.TryGet(out var chosen) && chosen.Id.ShopId == crafted) Complete(type);
    }

    protected static bool IsConfirmed<T>(IActionPanelEvents<T> panel, ProfileAction action) where T : ContentViewModel =>
        panel.ConfirmPurchase.TryGet(out _, out var confirmed) && confirmed == action;
}

/// <summary>Hints on the team and its creatures.</summary>
public sealed class TharnProfileTutorialUpdater(TutorialScreens screens, IProfileWindow profileWindow, TharnProfileSubState profileSubState)
    : ProfileTutorialUpdater(screens, profileWindow)
{
    protected override bool IsTharnProfile => true;

    protected override void ShowTutorial(TutorialFlag flag)
    {
        base.ShowTutorial(flag);
        Window.ShowTharnProfileTutorialFlag(flag, profileSubState.SelectedItemId);
    }

    protected override void OnUpdate(IMetaData metaData)
    {
        base.OnUpdate(metaData);
        if (TutorialModel.TutorialIsDisabled || CurrentFlag is not { } flag) return;
        var panel = Window.TharnDescription.ActionPanel;
        // Growth can be had before its hint comes.
        if (IsConfirmed(panel, ProfileAction.LevelUp)) Complete(TutorialFlagType.TharnLevelUp);
        switch (flag.Settings.Type)
        {
            case TutorialFlagType.TharnPurchase or TutorialFlagType.TharnPurchaseSlot3:
                var isHere = profileSubState.SelectedSlotId.Index == flag.MetaSettings.TharnSlotIndex;
                if (isHere && (IsConfirmed(panel, ProfileAction.Buy) || Window.Buttons.ChooseInSlot.TryGet(out _)))
                    Complete(flag.Settings.Type);
                break;
            case TutorialFlagType.CraftTharn:
                WatchCrafted(TutorialFlagType.CraftTharn, TutorialModel.TutorialPrefs?.AutoCraftedTharnId);
                break;
        }
    }
}

/// <summary>Hints on a creature's abilities.</summary>
public sealed class AbilityProfileTutorialUpdater(
    TutorialScreens screens, IProfileWindow profileWindow, AbilityProfileSubState profileSubState, ContentId tharnId)
    : ProfileTutorialUpdater(screens, profileWindow)
{
    protected override void ShowTutorial(TutorialFlag flag)
    {
        base.ShowTutorial(flag);
        Window.ShowAbilityProfileTutorialFlag(flag, tharnId, profileSubState.SelectedItemId);
    }

    protected override void OnUpdate(IMetaData metaData)
    {
        WatchCrafted(TutorialFlagType.CraftAbility, TutorialModel.TutorialPrefs?.AutoCraftedAbilityType);
        if (IsConfirmed(Window.AbilityDescription.ActionPanel, ProfileAction.Buy) || Window.Buttons.ChooseInSlot.TryGet(out _))
            Complete(TutorialFlagType.AbilityPurchase);
    }
}

/// <summary>Hints on the parts of a creature's weapon. Whoever has put one on knows how armour goes, too.</summary>
public sealed class WeaponProfileTutorialUpdater(TutorialScreens screens, IProfileWindow profileWindow)
    : ProfileTutorialUpdater(screens, profileWindow)
{
    protected override void ShowTutorial(TutorialFlag flag)
    {
        base.ShowTutorial(flag);
        Window.ShowWeaponProfileTutorialFlag(flag);
    }

    protected override void OnUpdate(IMetaData metaData)
    {
        base.OnUpdate(metaData);
        if (TutorialModel.TutorialIsDisabled || CurrentFlag is null) return;
        WatchCrafted(TutorialFlagType.CraftDetail, TutorialModel.TutorialPrefs?.AutoCraftedWeaponId);
        if (IsConfirmed(Window.WeaponDescription.ActionPanel, ProfileAction.Buy) || Window.Buttons.ChooseInSlot.TryGet(out _))
            Complete(TutorialFlagType.WeaponDetailPurchase, TutorialFlagType.ArmorDetailPurchase);
    }
}

/// <summary>Hints on a creature's armour.</summary>
public sealed class ArmorProfileTutorialUpdater(TutorialScreens screens, IProfileWindow profileWindow)
    : ProfileTutorialUpdater(screens, profileWindow)
{
    protected override void ShowTutorial(TutorialFlag flag)
    {
        base.ShowTutorial(flag);
        Window.ShowArmorProfileTutorialFlag(flag);
    }

    protected override void OnUpdate(IMetaData metaData)
    {
        base.OnUpdate(metaData);
        if (TutorialModel.TutorialIsDisabled || CurrentFlag is null) return;
        if (IsConfirmed(Window.ArmorDescription.ActionPanel, ProfileAction.Buy) || Window.Buttons.ChooseInSlot.TryGet(out _))
            Complete(TutorialFlagType.ArmorDetailPurchase, TutorialFlagType.WeaponDetailPurchase);
    }
}
