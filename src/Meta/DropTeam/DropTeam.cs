namespace Tharn.Meta;

/// <summary>
/// The creatures that a player takes into a match, each in a numbered slot. The next slot comes when a creature moves into the last one.
/// </summary>
public sealed class DropTeam(TharnInventory inventory, ITharnCatalog catalog)
{
    public const int MaxSlotsCount = 5;

    private readonly Dictionary<ItemId, DropTeamSlot> _slots = [];

    /// <summary>Open or not.</summary>
    public IEnumerable<DropTeamSlot> FindAllSlots() =>
        inventory.BackedInventory.FindItemsByTag(TharnTags.Slot).Select(MaterializeDropTeamSlot);

    /// <summary>In the order of their numbers.</summary>
    public IEnumerable<DropTeamSlot> FindAllOpenSlots() =>
        FindAllSlots().Where(slot => slot.Lock.IsUnlocked).OrderBy(slot => slot.Number);

    public Option<DropTeamSlot> FindSlot(int number) => FindAllSlots().FirstOrDefault(slot => slot.Number == number).AsOption();

    public Option<DropTeamSlot> FindOpenSlot(int number) => FindSlot(number).Filter(slot => slot.Lock.IsUnlocked);

    public bool IsSlotOpen(int number) => FindOpenSlot(number).IsExists;

    public bool IsSlotClosed(int number) => !IsSlotOpen(number);

    public DropTeamSlot GetOpenSlot(int number) =>
        FindOpenSlot(number).GetOrThrow(() => new TharnException($"Can't find open slot with number '{number}'."));

    /// <summary>The slot that may be opened now, or why it may not.</summary>
    public Try<DropTeamSlotDescription> GetSlotForOpen(int number) => Try.Do(() =>
    {
        if (number > 1 && IsSlotClosed(number - 1))
            throw new TharnException($"Can't open slot '{number}' because previous slot is locked.");

        return IsSlotOpen(number)
            ? throw new TharnException($"Slot with number '{number}' already opened.")
            : GetSlotDescription(number).Value;
    });

    public Try<DropTeamSlotDescription> GetSlotDescription(int number) => Try.Do(() => catalog.FindSlotDescription(number)
        .GetOrThrow(() => new TharnException($"Can't open slot '{number}' because it config not found.")));

    /// <summary>The slot, which the player gets if it is his turn to open it.</summary>
    public DropTeamSlot GetSlotForUnlock(int number) => FindSlot(number).GetOr(() => GrantSlot(GetSlotForOpen(number).Value));

    public void UnlockSlot(int number) => GetSlotForUnlock(number).Lock.Unlock();

    public DropTeamSlot GrantSlot(DropTeamSlotDescription description) =>
        MaterializeDropTeamSlot(inventory.BackedInventory.GrantItem(description.Id, checkBlueprint: true));

    public Option<DropTeamSlot> FindSlotWith(Tharn tharn, DropTeamSlot? skip = null) => FindAllOpenSlots()
        .FirstOrDefault(slot => slot.Number != skip?.Number && slot.InstalledTharnId.Match(tharn.Id)).AsOption();

    /// <summary>Null for a slot that is closed or empty.</summary>
    public Tharn? GetInstalledTharn(int number) => FindOpenSlot(number).FlatMap(slot => slot.InstalledTharn).GetOrElse(null);

    public IEnumerable<Tharn> FindAllInstalledTharn()
    {
        var context = new Lazy<ItemCreationContext>(() => ItemCreationContext.Create(inventory.BackedInventory));
        return FindAllOpenSlots().Select(slot => slot.GetInstalledTharn(context)).Flat();
    }

    public void InstallTharnToSlot(int number, ItemId tharnId)
    {
        EnsureNumber(number);
        Ensure.NotNull(tharnId, nameof(tharnId));
        InstallTharn(GetOpenSlot(number), inventory.GetTharn(tharnId));
    }

    /// <summary>Gives a new player one of his first creatures, with its slot.</summary>
    public void OpenSlotAndInstallTharnFree(int number, ItemBlueprintId tharnBlueprintId, ITharnAnalytics analytics)
    {
        EnsureNumber(number);
        var slot = GetSlotForUnlock(number);
        var tharn = inventory.GrantTharn(analytics, tharnBlueprintId, null);
        slot.Lock.Unlock();
        InstallTharn(slot, tharn);
    }

    private static void EnsureNumber(int number) => Ensure.That(number > 0, nameof(number), "Slot number should be greater then zero.");

    private void InstallTharn(DropTeamSlot slot, Tharn tharn)
    {
        var wasEmpty = slot.IsEmpty;
        slot.Install(tharn);
        var next = slot.Number + 1;
        if (wasEmpty && FindSlot(next).IsEmpty && catalog.FindSlotDescription(next).TryGetValue(out var description))
        {
            var granted = GrantSlot(description);
            if (description.UnlockStrategies.Count == 0) granted.Lock.Unlock();
        }
    }

    private DropTeamSlot MaterializeDropTeamSlot(ItemUnion item)
    {
        if (_slots.TryGetValue(item.Id, out var known)) return known;

        var description = catalog.FindSlotDescription(item).GetOrThrow(() => new TharnException(
            $"Can't find slot description for slot item (item_id={item.Id},blueprint_id={item.BlueprintId})"));
        var slot = new DropTeamSlot(catalog, inventory, item, this, description);
        _slots.Add(item.Id, slot);
        return slot;
    }
}
