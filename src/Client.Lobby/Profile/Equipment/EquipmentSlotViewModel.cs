using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A creature's place for something that it carries.</summary>
public abstract class EquipmentSlotViewModel<T>(TharnViewModel tharn, EquipmentCache cache, int index) : ContentSlotViewModel<T>(index)
    where T : EquipmentContentViewModel
{
    /// <summary>The creature that it belongs to.</summary>
    public TharnViewModel Tharn => tharn;

    protected EquipmentCache Cache => cache;

    /// <summary>Looks at the creature as it is now.</summary>
    public abstract void Update();
}

/// <summary>A creature's place for a module. Only announced ones are locked.</summary>
public abstract class EquipmentDetailSlotViewModel<T, TBlueprint>(TharnViewModel tharn, EquipmentCache cache, int index)
    : EquipmentSlotViewModel<T>(tharn, cache, index)
    where T : DetailViewModel<TBlueprint>, new()
    where TBlueprint : DetailBlueprint
{
    private readonly HashSet<string> _createdDetailBlueprintIds = [];

    private protected abstract DetailPlace<TBlueprint> Place { get; }

    protected abstract IReadOnlyList<ContentId> UnequippedDetailIds { get; }

    /// <summary>Asked for every creature at once, so it leaves out the many that the player has.</summary>
    public override bool HasItemsToCraft
    {
        get
        {
            if (State == SlotState.Locked) return false;
            var place = Place;
            foreach (var detail in place.Description.Details)
            {
                if (detail.BlueprintId.Value == place.Installed?.BlueprintId.Value
                    || !Cache.GetDetail<T, TBlueprint>(detail, null, 0).CanCraftWithShards)
                {
                    continue;
                }
                if (UnequippedDetailIds.All(free => free.ShopId != detail.BlueprintId.Value)) return true;
            }

            return false;
        }
    }

    public override void Update()
    {
        var place = Place;
        Reset(place.Description.SlotNumber);
        Lock = new(place.Installed is null && place.Description.IsComingSoon ? LockReason.InDevelopment : LockReason.Unlocked);
        State = place.Installed is not null ? SlotState.Full : Lock.IsLocked ? SlotState.Locked : SlotState.Empty;
        if (place.Installed is not null) SetContent(Cache.GetDetail<T, TBlueprint>(place.Installed, Id, place.ItemId));
    }

    /// <summary>
    /// What is installed, what lies free and fits, and what the player has not. Each kind stands there once, however many he has of it:
    /// they are all the same.
    /// </summary>
    protected override void LoadInventoryPage(InventoryPage<T> page)
    {
        _createdDetailBlueprintIds.Clear();
        var place = Place;
        if (place.Installed is not null) Add(place.Installed, Id, place.ItemId);
        foreach (var free in UnequippedDetailIds)
        {
            foreach (var detail in place.Description.Details)
            {
                if (detail.BlueprintId.Value == free.ShopId) Add(detail, null, free.ItemId);
            }
        }

        foreach (var detail in place.Description.Details) Add(detail, null, 0);

        void Add(TBlueprint detail, SlotId? equippedSlot, int itemId)
        {
            if (_createdDetailBlueprintIds.Add(detail.BlueprintId.Value))
                page.Add(Cache.GetDetail<T, TBlueprint>(detail, equippedSlot, itemId));
        }
    }
}
