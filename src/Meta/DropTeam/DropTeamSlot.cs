namespace Tharn.Meta;

/// <summary>A slot of the drop team that a player has, open or still locked.</summary>
public sealed class DropTeamSlot : Entity<DropTeamSlot>
{
    private static readonly BundlePath TharnIdAttr = "tharn_id";

    private readonly ItemUnion _item;
    private readonly DropTeam _dropTeam;

    public DropTeamSlot(
        ITharnCatalog catalog, TharnInventory inventory, ItemUnion item, DropTeam dropTeam, DropTeamSlotDescription description)
        : base(item, catalog, inventory)
    {
        (_item, _dropTeam, Description) = (item, dropTeam, description);
        Lock = AddComponent(new LockComponent<DropTeamSlot>(
            this, false, description.UnlockStrategies, Option.None<Tharn>(), true, OnUnlock));
    }

    public new ItemId Id => _item.Id;

    public DropTeamSlotDescription Description { get; }

    public int Number => Description.Number;

    public LockComponent<DropTeamSlot> Lock { get; }

    public Option<ItemId> InstalledTharnId => _item.Attributes.GetIntOptional(TharnIdAttr).Map(ItemId.ValueOf);

    public bool IsEmpty => InstalledTharnId.IsEmpty;

    public Option<Tharn> InstalledTharn => GetInstalledTharn(null);

    /// <param name="context">Spares each creature a search of its own when several are read.</param>
    public Option<Tharn> GetInstalledTharn(Lazy<ItemCreationContext>? context) =>
        InstalledTharnId.Map(id => Inventory.GetTharn(id, context));

    public bool IsCanAccept(Tharn tharn) => Description.AcceptableSizes.Contains(tharn.Size);

    /// <summary>Puts a creature in, in the place of whichever was there.</summary>
    public void Install(Tharn tharn)
    {
        Ensure.NotNull(tharn, nameof(tharn));
        if (_dropTeam.FindSlotWith(tharn, this).TryGetValue(out var other))
        {
            throw new TharnException(
                $"Can't install tharn to slot with number '{Number}' because it already in slot with number '{other.Number}'.");
        }

        if (!IsCanAccept(tharn))
        {
            throw new TharnException(
                $"Can't install tharn in slot with number '{Number}' because it does not support tharn with size '{tharn.Size}'.");
        }

        if (Lock.IsLocked) throw new TharnException($"Can't install tharn in slot with number '{Number}' because it is locked");

        _item.Attributes.Set(TharnIdAttr, tharn.Id.Value);
    }

    private void OnUnlock(IReadOnlyCollection<Resource> spent, ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction) =>
        analytics?.TrackExchange(spent, Resource.DropTeamSlot(Number), null, transaction);
}
