namespace Tharn.Meta;

/// <summary>A slot of the drop team that a player has, open or still locked.</summary>
public sealed class DropTeamSlot : Entity<DropTeamSlot>
{
    private static readonly BundlePath TharnIdAttr = "tharn_id", StandInAttr = "tharn_id/stand_in";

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

    /// <summary>While the catalog doesn't know the creature that the player has chosen, the one that stands in for it.</summary>
    public Option<ItemId> InstalledTharnId
    {
        get
        {
            var chosen = FindTharnId(TharnIdAttr);
            return chosen.IsExists || !HasLostTharn ? chosen : FindTharnId(StandInAttr);
        }
    }

    public bool IsEmpty => InstalledTharnId.IsEmpty;

    /// <summary>The player has filled it, with a creature that the catalog doesn't know now.</summary>
    public bool HasLostTharn => _item.Attributes.GetOptional(TharnIdAttr).IsExists && FindTharnId(TharnIdAttr).IsEmpty;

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
        _item.Attributes.Remove(StandInAttr);
    }

    /// <summary>Fills the place of a creature that the catalog doesn't know, until it does again.</summary>
    public void StandIn(Tharn tharn) => _item.Attributes.Set(StandInAttr, tharn.Id.Value);

    private Option<ItemId> FindTharnId(BundlePath path) =>
        _item.Attributes.GetIntOptional(path).Map(ItemId.ValueOf).Filter(Inventory.HasTharn);

    private void OnUnlock(IReadOnlyCollection<Resource> spent, ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction) =>
        analytics?.TrackExchange(spent, Resource.DropTeamSlot(Number), null, transaction);
}
