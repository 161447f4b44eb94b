using Client.Texts;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A place in the player's team.</summary>
public sealed class TharnSlotViewModel : ContentSlotViewModel<TharnViewModel>
{
    public const int MaxCount = DropTeam.MaxSlotsCount;

    private readonly TharnViewModelCache _cache;

    public TharnSlotViewModel(TharnViewModelCache cache, int index) : base(index)
    {
        _cache = cache;
        Reset(index + 1);
        Lock = new(LockReason.LockedBySlotNumber) { RequiredSlotNumber = index };
    }

    /// <summary>Of the creatures that it takes.</summary>
    public IReadOnlyList<TharnSize> Sizes { get; private set; } = [];

    public override string ButtonTapId => "Tharn_Slot";

    public void Update(TharnPlayerSnapshot player, DropTeamSlot slot)
    {
        Reset(slot.Number);
        Lock = LockInfo.OfDropTeamSlot(player, slot.Lock);
        Sizes = slot.Description.AcceptableSizes;
        State = !slot.IsEmpty ? SlotState.Full : Lock.IsLocked ? SlotState.Locked : SlotState.Empty;
        if (slot.InstalledTharnId.TryGetValue(out var id)) SetContent(_cache.FindTharn(new ContentId(id.Value)));
    }

    /// <summary>The player does not have it yet.</summary>
    public void UpdateUnavailable(TharnPlayerSnapshot player, int number, DropTeamSlotDescription? slot)
    {
        Reset(number);
        (Lock, State) = (LockInfo.OfUnavailableSlot(player, number, slot), SlotState.Locked);
    }

    public override void FillView(IInventorySlotPanel panel) => panel.AddTharn(this);

    public override void ShowLockMessage(IProfileMessage message)
    {
        if (Lock.LockReason == LockReason.LockedBySlotNumber)
            message.LockedDropteamSlot(new SlotNumber(Id.Number), new SlotNumber(Id.Number - 1));
        else if (Lock.LockReason == LockReason.LockedByPlayerLevel)
            message.SendSmallMessage("profile.lvl.required", Lock.RequiredPlayerLevel);
        else base.ShowLockMessage(message);
    }

    /// <summary>Also creatures that stand in another slot.</summary>
    protected override void LoadInventoryPage(InventoryPage<TharnViewModel> page)
    {
        foreach (var tharn in _cache.TharnItems.Concat<TharnViewModel>(_cache.TharnBlueprints))
        {
            if (Sizes.Contains(tharn.Size)) page.Add(tharn);
        }
    }
}
