namespace Session.Preferences;

/// <summary>What a player has not looked at yet.</summary>
public interface INotifyData
{
    // Marks that stay until the player has been there once.

    bool Inbox { get; set; }

    bool Feedback { get; set; }

    bool Tutorial { get; set; }

    /// <summary>Whoever changes it calls <see cref="Save"/>.</summary>
    List<NewContentData> NewTharns { get; }

    /// <summary>Whoever changes it calls <see cref="Save"/>.</summary>
    List<NewEquipmentItemData> NewEquipment { get; }

    /// <summary>What has come up for sale with a creature's level. Whoever changes it calls <see cref="Save"/>.</summary>
    List<NewEquipmentAccessData> NewEquipmentAccess { get; }

    /// <summary>Offers that the player has seen. Whoever changes it calls <see cref="Save"/>.</summary>
    List<string> OffersShown { get; }

    /// <summary>Quests that the player has seen. Whoever changes it calls <see cref="Save"/>.</summary>
    List<ViewedQuestsData> ViewedQuests { get; }

    /// <summary>The same of whole groups. Whoever changes it calls <see cref="Save"/>.</summary>
    List<ViewedQuestGroupData> ViewedQuestGroups { get; }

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

/// <param name="ActivatedTimeTick">When the quest began that was seen; one that begins anew is new again.</param>
public readonly record struct ViewedQuestsData(string QuestId, long ActivatedTimeTick);

/// <inheritdoc cref="ViewedQuestsData"/>
public readonly record struct ViewedQuestGroupData(string QuestGroupId, long ActivatedTimeTick);

/// <summary>The stored form of <see cref="INotifyData"/>.</summary>
public sealed class NotifyData
{
    public bool Inbox = true;
    public bool Feedback = true;
    public bool Tutorial = true;
    public List<NewContentData> NewTharnContent = [];
    public List<NewEquipmentItemData> NewEquipmentItems = [];
    public List<NewEquipmentAccessData> NewEquipmentAccess = [];
    public List<string> OffersShown = [];
    public List<ViewedQuestsData> ViewedQuests = [];
    public List<ViewedQuestGroupData> ViewedQuestGroups = [];
}

/// <inheritdoc cref="INotifyData"/>
public sealed class NotifyDataWrapper(PlayerAccountData data, Action<PlayerAccountData> save)
    : RecordWrapper<PlayerAccountData>(data, save), INotifyData
{
    public bool Inbox { get => Data.NotifyData.Inbox; set => Set(out Data.NotifyData.Inbox, value); }

    public bool Feedback { get => Data.NotifyData.Feedback; set => Set(out Data.NotifyData.Feedback, value); }

    public bool Tutorial { get => Data.NotifyData.Tutorial; set => Set(out Data.NotifyData.Tutorial, value); }

    public List<NewContentData> NewTharns => Data.NotifyData.NewTharnContent;

    public List<NewEquipmentItemData> NewEquipment => Data.NotifyData.NewEquipmentItems;

    public List<NewEquipmentAccessData> NewEquipmentAccess => Data.NotifyData.NewEquipmentAccess;

    public List<string> OffersShown => Data.NotifyData.OffersShown;

    public List<ViewedQuestsData> ViewedQuests => Data.NotifyData.ViewedQuests;

    public List<ViewedQuestGroupData> ViewedQuestGroups => Data.NotifyData.ViewedQuestGroups;
}
