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
}

/// <inheritdoc/>
public sealed class NotifyHelper(IPrefsDataProvider prefs) : INotifyHelper
{
    public NewTharnDataProvider NewTharnData { get; } = new(prefs);

    public NewEquipmentDataProvider NewEquipmentData { get; } = new(prefs);

    public NewEquipmentAccessDataProvider NewEquipmentAccessData { get; } = new(prefs);

    public OffersShownNotifyHandler OffersNotifications { get; } = new(prefs);

    public StoreRandomNotifyHandler StoreRandomNotifications { get; } = new();

    public QuestsNotifications QuestsNotifications { get; } = new(prefs);
}
