namespace Session.Preferences;

/// <summary>What a player has not looked at yet.</summary>
public interface INotifyData
{
    /// <summary>Whoever changes it calls <see cref="Save"/>.</summary>
    List<NewContentData> NewTharns { get; }

    /// <summary>Whoever changes it calls <see cref="Save"/>.</summary>
    List<NewEquipmentItemData> NewEquipment { get; }

    /// <summary>What has come up for sale with a creature's level. Whoever changes it calls <see cref="Save"/>.</summary>
    List<NewEquipmentAccessData> NewEquipmentAccess { get; }

    /// <summary>Offers that the player has seen. Whoever changes it calls <see cref="Save"/>.</summary>
    List<string> OffersShown { get; }

    void Save();
}

[Flags]
public enum EquipmentType : byte
{
    None = 0,
    WeaponDetail = 1,
    ArmorDetail = 2,
    Ability = 4,
}

public readonly record struct NewContentData(int ItemId, string? ShopId);

/// <param name="TharnDbId">The kind of creature that it belongs to.</param>
public readonly record struct NewEquipmentItemData(int ItemId, int TharnDbId, EquipmentType Type);

/// <param name="TharnItemId">The creature that can have it now.</param>
public readonly record struct NewEquipmentAccessData(string ShopId, int TharnItemId, EquipmentType Type);

/// <summary>The stored form of <see cref="INotifyData"/>.</summary>
public sealed class NotifyData
{
    public List<NewContentData> NewTharnContent = [];
    public List<NewEquipmentItemData> NewEquipmentItems = [];
    public List<NewEquipmentAccessData> NewEquipmentAccess = [];
    public List<string> OffersShown = [];
}

/// <inheritdoc cref="INotifyData"/>
public sealed class NotifyDataWrapper(PlayerAccountData data, Action<PlayerAccountData> save)
    : RecordWrapper<PlayerAccountData>(data, save), INotifyData
{
    public List<NewContentData> NewTharns => Data.NotifyData.NewTharnContent;

    public List<NewEquipmentItemData> NewEquipment => Data.NotifyData.NewEquipmentItems;

    public List<NewEquipmentAccessData> NewEquipmentAccess => Data.NotifyData.NewEquipmentAccess;

    public List<string> OffersShown => Data.NotifyData.OffersShown;
}
