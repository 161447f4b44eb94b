using Client.View;
using Nexarch.Recipes;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>What a player can pay for in the creature room.</summary>
public enum ProfileAction
{
    None = 0,
    Buy = 1,
    LevelUp = 2,
    RankUp = 3,
}

/// <summary>What was pressed below a description: each time with the shown thing and what would be done with it.</summary>
public interface IActionPanelEvents<T>
{
    ProfileAction CurrentAction { get; }

    UIMessage<T, ProfileAction> CancelPurchase { get; }

    /// <summary>The player wants to see what it would bring.</summary>
    UIMessage<T, ProfileAction> PreviewPurchase { get; }

    UIMessage<T, ProfileAction> ConfirmPurchase { get; }

    /// <summary>What is lacking of one currency is paid in another.</summary>
    UIMessage<T, ProfileAction> ConfirmPurchaseWithConversion { get; }

    /// <summary>The player pays with shards.</summary>
    UIMessage<T, ProfileAction> Craft { get; }

    UIMessage<PriceData> NotEnoughMoney { get; }

    UIMessage ToBank { get; }

    UIMessage ToBlackMarket { get; }
}

/// <summary>The creature with all that it carries.</summary>
public interface ITharnDescriptionView
{
    IActionPanelEvents<TharnViewModel> ActionPanel { get; }

    UIMessage<WeaponDetailSlotViewModel> WeaponDetailSlotSelected { get; }

    UIMessage<ArmorDetailSlotViewModel> ArmorSlotSelected { get; }

    UIMessage<AbilitySlotViewModel> AbilitySlotSelected { get; }

    /// <summary>The player wants to know all of the creature, which belongs to this family.</summary>
    UIMessage<ContentId, FactionType> TharnInfo { get; }

    void SetTharnData(TharnViewModel tharn, TharnSlotViewModel currentSlot);

    /// <summary>Shows the powers of the next level.</summary>
    void SetConfirmation(TharnViewModel tharn);

    /// <summary>Marks a slot that the next level opens.</summary>
    void SetAbilitySlotPreview(SlotId slotId);

    void SetEmpty();

    void Open();

    void Close();

    void ShowExpAnimation(float fromValue, float toValue);

    void PreviewPurchase(TharnViewModel tharn, ProfileAction action);

    /// <param name="action">What was looked at.</param>
    /// <param name="isActionCompleted">It was bought.</param>
    void ResetPreview(ProfileAction action, bool isActionCompleted);
}

/// <summary>A module or an ability.</summary>
public interface ICommonItemDescriptionView<T> where T : EquipmentContentViewModel
{
    IActionPanelEvents<T> ActionPanel { get; }

    void SetData(T data, ContentSlotViewModel<T> selectedSlot);

    void Show();

    void Hide();

    void SetEmpty();
}

public interface IAbilityDescriptionView : ICommonItemDescriptionView<AbilityViewModel>;

public interface IWeaponDescriptionView : ICommonItemDescriptionView<WeaponDetailViewModel>;

public interface IArmorDescriptionView : ICommonItemDescriptionView<ArmorDetailViewModel>;

/// <summary>The creature's numbers, now and at the next level.</summary>
public interface ITharnStatsView
{
    void SetTharnData(TharnViewModel tharn);

    void SetEmpty();

    /// <param name="active">Somebody is about to buy.</param>
    /// <param name="isUpgrade">A new level; once it is over, one that was paid.</param>
    void SetConfirmation(bool active, bool isUpgrade);
}

/// <summary>All there is to know of a creature: its story, its ranks, its family.</summary>
public interface ITharnFullInfoView
{
    UIMessage<FactionType> FactionInfo { get; }

    UIMessage FactionFullInfo { get; }

    void Show();

    void Hide();

    void SetView(TharnViewModel tharn, UpgradableProgression<TharnBalance> progression);
}
