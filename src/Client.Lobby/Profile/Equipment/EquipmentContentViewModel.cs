using Session.Models;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Something that a creature carries or could carry. It has no levels of its own.</summary>
public abstract class EquipmentContentViewModel : ContentViewModel
{
    public abstract EquipmentType Kind { get; }

    /// <summary>The creature that it belongs to.</summary>
    public ContentId TharnId { get; private set; }

    public bool IsTharnBought { get; private set; }

    public Rarity Rarity { get; protected set; }

    /// <summary>The kind of slot that a detail fits; 0 for abilities.</summary>
    public int SlotNumber { get; protected set; }

    /// <summary>The numbers beside the names that the content database has.</summary>
    public IReadOnlyList<double> Stats { get; protected set; } = [];

    // What the text of an ability names.

    public double DescriptionStat1 { get; protected set; }

    public double DescriptionStat2 { get; protected set; }

    public double DescriptionStat3 { get; protected set; }

    /// <summary>A slot in which this ability stands already, be it this item or another copy.</summary>
    public SlotId? EquippedCopySlot { get; protected set; }

    /// <summary>What a creature has once can only take the place of itself.</summary>
    public override bool CanEquip(SlotId slotId) => base.CanEquip(slotId) && (EquippedCopySlot is null || EquippedCopySlot == slotId);

    public override Task<MetaResponse> UpgradeAsync(IMetaData metaData, string? analyticsEvent, IRewardContainer? rewards) =>
        NotSupported("has no levels");

    private protected void Update(EquipmentSource source, ContentId id, SlotId? equippedSlot, LockInfo @lock)
    {
        (Id, TharnId, IsTharnBought, TharnDbId) = (id, source.TharnId, source.IsTharnBought, source.Balance.TharnDbId);
        (EquippedSlot, Lock, State) = (equippedSlot, @lock, @lock.IsLocked ? ContentState.Locked : ContentState.Unlocked);
    }

    private protected Task<MetaResponse> NotSupported(string reason) =>
        Task.FromException<MetaResponse>(new NotSupportedException($"{GetType().Name} {Id} {reason}."));
}
