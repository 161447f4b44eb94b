using Session.Models;
using Session.Preferences;

namespace Client.Lobby;

/// <summary>Knows what the player has got and not looked at yet. It is kept for each player, also after a restart.</summary>
public interface INotifyHelper
{
    NewTharnDataProvider NewTharnData { get; }

    NewEquipmentDataProvider NewEquipmentData { get; }

    NewEquipmentAccessDataProvider NewEquipmentAccessData { get; }

    OffersShownNotifyHandler OffersNotifications { get; }

    StoreRandomNotifyHandler StoreRandomNotifications { get; }

    QuestsNotifications QuestsNotifications { get; }

    // The player has not been there yet.

    bool Inbox { get; set; }

    bool Feedback { get; set; }

    bool Tutorial { get; set; }

    /// <summary>The player could sign in with an account of his device, and has not.</summary>
    bool SettingsNotify(IMetaData metaData);
}

/// <inheritdoc/>
/// <param name="prefs">Keep it.</param>
/// <param name="canSignIn">The device has accounts with which the player's backend lets him in.</param>
public sealed class NotifyHelper(IPrefsDataProvider prefs, bool canSignIn = false) : INotifyHelper
{
    public NewTharnDataProvider NewTharnData { get; } = new(prefs);

    public NewEquipmentDataProvider NewEquipmentData { get; } = new(prefs);

    public NewEquipmentAccessDataProvider NewEquipmentAccessData { get; } = new(prefs);

    public OffersShownNotifyHandler OffersNotifications { get; } = new(prefs);

    public StoreRandomNotifyHandler StoreRandomNotifications { get; } = new();

    public QuestsNotifications QuestsNotifications { get; } = new(prefs);

    public bool Inbox { get => Marks is { Inbox: true }; set => Marks?.Inbox = value; }

    public bool Feedback { get => Marks is { Feedback: true }; set => Marks?.Feedback = value; }

    public bool Tutorial { get => Marks is { Tutorial: true }; set => Marks?.Tutorial = value; }

    private INotifyData? Marks => prefs.AccountData?.NotifyData;

    public bool SettingsNotify(IMetaData metaData) => canSignIn && metaData.SocialName is null;
}
