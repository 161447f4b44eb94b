namespace Client.Lobby;

public enum SlotState : byte
{
    Locked = 0,
    Empty = 1,
    Full = 2,
}

/// <summary>Something that fills a cell of a row of slots.</summary>
public interface ISlotWidgetData
{
    void FillView(IInventorySlotPanel panel);
}

/// <summary>A place for a creature, detail or ability. Like them it follows the player.</summary>
public abstract class ContentSlotViewModel(int index) : ISlotWidgetData
{
    public SlotId Id { get; protected set; } = new(index, 0);

    public ContentId? ContentId { get; protected set; }

    public LockInfo Lock { get; protected set; }

    public SlotState State { get; protected set; }

    /// <summary>What statistics call its button.</summary>
    public abstract string ButtonTapId { get; }

    /// <summary>Of what is in it.</summary>
    public abstract int Power { get; }

    public abstract bool HasItemsToEquip { get; }

    public abstract bool HasItemsToBuy { get; }

    public bool HasItemsToEquipOrBuy => HasItemsToEquip || HasItemsToBuy;

    /// <summary>The player has the shards for something that he lacks.</summary>
    public abstract bool HasItemsToCraft { get; }

    public abstract void FillView(IInventorySlotPanel panel);

    /// <summary>Tells a player who has pressed it why it is locked.</summary>
    public virtual void ShowLockMessage(IProfileMessage message)
    {
        if (Lock.LockReason == LockReason.InDevelopment) message.InDevelopment();
    }
}

/// <inheritdoc/>
public abstract class ContentSlotViewModel<T> : ContentSlotViewModel where T : ContentViewModel
{
    private readonly LazyInitializer<InventoryPage<T>> _inventory;

    protected ContentSlotViewModel(int index) : base(index) => _inventory = new(() => new InventoryPage<T>(this), FillInventoryPage);

    /// <summary>Null for an empty slot.</summary>
    public T? Content { get; private set; }

    public override int Power => Content?.Power ?? 0;

    public override bool HasItemsToEquip => State != SlotState.Locked && _inventory.Value.Bag.Any(item => item.CanEquip(Id));

    public override bool HasItemsToBuy => State != SlotState.Locked && _inventory.Value.Store.Any(item => item.CanPurchaseWithMoney);

    public override bool HasItemsToCraft => State != SlotState.Locked && _inventory.Value.Store.Any(static item => item.CanCraftWithShards);

    /// <summary>All that could stand in it. It is made when it is asked for, and good until the player changes.</summary>
    public IInventoryPage<T> GetInventoryPage() => _inventory.Value;

    protected abstract void LoadInventoryPage(InventoryPage<T> page);

    /// <summary>Begins a new look at the slot.</summary>
    protected void Reset(int number)
    {
        _inventory.Reset();
        Id = Id with { Number = number };
        SetContent(null);
    }

    protected void SetContent(T? content) => (Content, ContentId) = (content, content?.Id);

    private void FillInventoryPage(InventoryPage<T> page)
    {
        page.Clear();
        LoadInventoryPage(page);
        page.Sort();
    }
}
