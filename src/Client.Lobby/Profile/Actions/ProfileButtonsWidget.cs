using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Below the creature: what the shown thing has to do with the selected slot, and the way to the next slot.</summary>
public sealed class ProfileButtonsWidget : Component
{
    private enum Look
    {
        Empty = 0,
        Choose = 1,
        Chosen = 2,
        ChosenInAnotherSlot = 3,
        NotBought = 4,
        Locked = 5,
    }

    [Authored]
    private StateStyleComponent _styleStates = null!;

    [Authored]
    private Button _buttonChoose = null!;

    [Authored]
    private Button _buttonChosen = null!;

    [Authored]
    private HopAnimation _buttonChooseAnimation = null!;

    [Authored]
    private HopAnimation _buttonChosenAnimation = null!;

    [Authored]
    private Button _buttonLeft = null!;

    [Authored]
    private Button _buttonRight = null!;

    [Authored]
    private Text _chosenText = null!;

    [Authored]
    private Text _chooseText = null!;

    /// <summary>One line that says why it can't be used.</summary>
    [Authored]
    private Text _lockedText = null!;

    // Two lines that say what it takes.

    [Authored]
    private Text _lockedHeader = null!;

    [Authored]
    private Text _lockedSubheader = null!;

    [Authored]
    private SceneObject _arrowsContainer = null!;

    [Authored]
    private SceneObject _notify = null!;

    [Authored]
    private SceneObject _glare = null!;

    [Authored]
    private SlidingPanel _animation = null!;

    public TutorialButtonWidget Tutorial = null!;

    /// <summary>How many of its kind the player has.</summary>
    public Text ShopLimitText = null!;

    public Button Choose => _buttonChoose;

    public Button Chosen => _buttonChosen;

    public Button Left => _buttonLeft;

    public Button Right => _buttonRight;

    public void SetEmpty(string headerKey, SlotNumber slot, string subheaderKey) =>
        SetWords(Look.Empty, headerKey, subheaderKey, slot.Name);

    /// <summary>It can be put into the slot.</summary>
    public void SetChoose(string key)
    {
        _styleStates.ApplyStyle((int)Look.Choose);
        _chooseText.Localize(key);
        _buttonChooseAnimation.Play();
    }

    /// <param name="tapId">What statistics call the button.</param>
    public void SetChosen(string key, string tapId = "Equipped") => SetChosen(Look.Chosen, key, tapId);

    public void SetChosenInAnotherSlot(string key, SlotNumber slot) => SetChosen(Look.ChosenInAnotherSlot, key, "Equipped", slot.Name);

    /// <summary>Two lines say what comes first.</summary>
    public void SetNotBought(string headerKey, string subheaderKey) => SetWords(Look.NotBought, headerKey, subheaderKey);

    /// <summary>The creature has the same ability already.</summary>
    public void SetCopyEquippedInOtherSlot(SlotNumber slot)
    {
        SetWords(Look.NotBought, "tharn.ability.equipped.1", null);
        _lockedSubheader.Localize("tharn.ability.equipped.2", slot.Name);
    }

    public void SetLocked(string key)
    {
        _styleStates.ApplyStyle((int)Look.Locked);
        _lockedText.Localize(key);
    }

    /// <summary>The buttons give way to a question.</summary>
    public void SetConfirmation(bool active) => _animation.SetShown(!active);

    public void SetArrowActive(bool active) => _arrowsContainer.Active = active;

    public void SetNotifications(NotificationData marks) => (_notify.Active, _glare.Active) = (marks.Notify, marks.Glare);

    private void SetChosen(Look look, string key, string tapId, params object?[] parameters)
    {
        _styleStates.ApplyStyle((int)look);
        _chosenText.Localize(key, parameters);
        _buttonChosenAnimation.Play();
        _buttonChosen.SceneObject.Name = tapId;
    }

    private void SetWords(Look look, string headerKey, string? subheaderKey, params object?[] parameters)
    {
        _styleStates.ApplyStyle((int)look);
        _lockedHeader.Localize(headerKey, parameters);
        _lockedSubheader.Localize(subheaderKey);
    }
}
