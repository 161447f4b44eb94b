/*
 * Shows short messages that tell the player why something can't be done. Screens talk to the
 * interface, behind which stands either the silent version or the widget with its two text lines.
 * In the widget a message first goes through Play, which restarts the animation, hides the level
 * mark and chooses the visible lines, and then writes its texts. Whatever differs from that plain
 * state has to be set after Play.
 */
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Says why something can't be done. Screens without room for it use <see cref="EmptyProfileMessage"/>.</summary>
public interface IProfileMessage
{
    void LockedDropteamSlot(SlotNumber currentSlot, SlotNumber requiredSlot);

    /// <summary>
    /// The required value is a count and goes into the text as a number, unlike the team slot's
    /// message, which names the required slot.
    /// </summary>
    void LockedAbilitySlot(SlotNumber currentSlot, int requiredSlotCount);

    void AlreadyEquipped();

    void MaxLevel();

    void InDevelopment();

    void MessageLock();

    /// <summary>Two lines, both by their keys.</summary>
    void SendMessage(string key1, string key2);

    /// <summary>
    /// Uses the header line alone. The parameters fill the places in the localized text.
    /// </summary>
    void SendSmallMessage(string key, params object?[] parameters);

    /// <summary>
    /// Uses the subheader line alone, with the header hidden.
    /// </summary>
    void SendVerySmallMessage(string key, params object?[] parameters);
}

/// <summary>Stays silent, for a screen without room for messages. The game has none today.</summary>
public sealed class EmptyProfileMessage : IProfileMessage
{
    public void LockedDropteamSlot(SlotNumber currentSlot, SlotNumber requiredSlot)
    {
    }

    public void LockedAbilitySlot(SlotNumber currentSlot, int requiredSlotCount)
    {
    }

    public void LockedPerkSlot(SlotNumber currentSlot, int requiredSlotCount)
    {
    }

    public void LockedGemSlot(SlotNumber currentSlot, int requiredSlotCount)
    {
    }

    public void AlreadyEquipped()
    {
    }

    public void MaxLevel()
    {
    }

    public void InDevelopment()
    {
    }

    public void MessageLock()
    {
    }

    public void SendMessage(string key1, string key2)
    {
    }

    public void SendSmallMessage(string key, params object?[] parameters)
    {
    }

    public void SendVerySmallMessage(string key, params object?[] parameters)
    {
    }
}

/// <summary>A short message over a screen: one or two lines, and the level that is needed where there is one.</summary>
public sealed class ProfileMessageWidget : Component, IProfileMessage
{
    /// <summary>
    /// Nothing in this class assigns the authored fields, and null! merely quiets the compiler.
    /// They have to be filled in before the first message or the first OnEnabled, which use them
    /// without a null check.
    /// </summary>
    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _subheader = null!;

    [Authored]
    private RenewFloatingMessageAnimation _animation = null!;

    /// <summary>The needed level.</summary>
    [Authored]
    private SceneObject _playerProfileRestriction = null!;

    [Authored]
    private Text _restrictionText = null!;

    public void LockedDropteamSlot(SlotNumber currentSlot, SlotNumber requiredSlot)
    {
        Play(hasHeader: true, hasSubheader: true);
        // The header names the slot that was tapped, the subheader the one that is required.
        // Swapping the two arguments would still compile, as both are slot numbers.
        _header.Localize(LocalizationKeys.MessageLockedSlotHeader, currentSlot.Name);
        _subheader.Localize(LocalizationKeys.MessageLockedSlotSubheader, requiredSlot.Name);
    }

    public void LockedAbilitySlot(SlotNumber currentSlot, int requiredSlotCount)
    {
        Play(hasHeader: true, hasSubheader: true);
        _header.Localize("profile.tooltip.skill.header", currentSlot.Name);
        _subheader.Localize("profile.tooltip.skill.subheader", requiredSlotCount);
    }

    /// <summary>
    /// Not part of IProfileMessage, so a caller needs the widget itself.
    /// </summary>
    public void LockedSquad(int requiredLevel)
    {
        Play(hasHeader: true, hasSubheader: true);
        // Has to come after Play, which switches this mark off for every message.
        _playerProfileRestriction.Active = true;
        _header.Localize(LocalizationKeys.SquadsTitle);
        _subheader.Localize(LocalizationKeys.SquadsTooltipLevelLock, requiredLevel);
        // The level appears twice: inside the subheader's sentence and as a bare number on the
        // mark.
        _restrictionText.Write(requiredLevel);
    }

    public void AlreadyEquipped() => SendSmallMessage("profile.tooltip.equip");

    public void MaxLevel() => SendSmallMessage("profile.tooltip.maxlvl");

    public void InDevelopment() => SendSmallMessage(LocalizationKeys.MessageInDevelopment);

    public void MessageLock() => SendSmallMessage("profile.tooltip.lock");

    public void SendMessage(string key1, string key2)
    {
        Play(hasHeader: true, hasSubheader: true);
        _header.Localize(key1);
        _subheader.Localize(key2);
    }

    public void SendSmallMessage(string key, params object?[] parameters)
    {
        Play(hasHeader: true, hasSubheader: false);
        _header.Localize(key, parameters);
    }

    public void SendVerySmallMessage(string key, params object?[] parameters)
    {
        Play(hasHeader: false, hasSubheader: true);
        _subheader.Localize(key, parameters);
    }

    /// <param name="value">Shown as it is.</param>
    public void SendMessageWithValue(string key, string value)
    {
        // The key is localized for the header, while the value is written without a lookup, so it
        // may be any text and need not be a key.
        Play(hasHeader: true, hasSubheader: true);
        _header.Localize(key);
        _subheader.ShowNothing();
        _subheader.WriteTyped(value);
    }

    /// <summary>
    /// Enabling the widget plays the animation without touching the texts or the visible lines, so
    /// these stay as the last message left them.
    /// </summary>
    protected override void OnEnabled() => _animation.Play();

    /// <summary>
    /// Common start of all messages. The same objects serve one message after another, so the level
    /// mark is reset here; otherwise it would stay on after LockedSquad. A line that isn't wanted
    /// is switched off and not emptied, so its old text remains but is not seen.
    /// </summary>
    private void Play(bool hasHeader, bool hasSubheader)
    {
        _animation.Play();
        _playerProfileRestriction.Active = false;
        (_header.SceneObject.Active, _subheader.SceneObject.Active) = (hasHeader, hasSubheader);
    }
}
