using Client.Kit;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>
/// Cells for creatures, what they carry and empty places, on loan from the pools. <see cref="Clear"/> gives all of them back.
/// </summary>
public sealed class ProfileCells(IUiPoolManager pools, ITharnDb tharnDb)
{
    private readonly List<PoolObject> _taken = new(50);

    public TharnWidget TakeTharn() => Take<TharnWidget>(UiPoolManager.TharnWidgetSmall, null);

    public EmptySlotWidget TakeEmpty(Transform? parent = null) => Take<EmptySlotWidget>(UiPoolManager.EmptySlotWidget, parent);

    /// <summary>An empty place that says what it is for. Whoever takes it says what state it is in.</summary>
    public EmptySlotWidget TakeEmpty(ContentSlotViewModel slot, EmptySlotType type, Transform? parent = null)
    {
        var cell = TakeEmpty(parent);
        cell.Initialize(slot.Id.Number, type,
            slot.Lock.LockReason == LockReason.LockedByPlayerLevel ? slot.Lock.RequiredPlayerLevel : slot.Lock.RequiredTharnLevel);
        return cell;
    }

    /// <summary>A cell with the item's icon. Whoever takes it says whether the player has the item.</summary>
    public ItemContainerWidget TakeItem(EquipmentContentViewModel item, Transform? parent = null)
    {
        var cell = Take<ItemContainerWidget>(UiPoolManager.ItemContainerWidget, parent);
        cell.AttachContent(TakeIcon(item));
        return cell;
    }

    public void Clear()
    {
        // Icons leave their cells before these go.
        for (var index = _taken.Count - 1; index >= 0; index--) pools.ReturnToPool(_taken[index]);
        _taken.Clear();
    }

    private PoolObject TakeIcon(EquipmentContentViewModel item)
    {
        var icon = tharnDb.FindIcon(item);
        if (item is AbilityViewModel ability)
        {
            var widget = Take<AbilityItemWidget>(UiPoolManager.AbilityWidget, null);
            widget.SetView(icon, (int)ability.Rarity, ability.IsNative);
            return widget;
        }

        var detail = Take<DetailItemWidget>(UiPoolManager.DetailWidget, null);
        detail.SetData(icon);
        return detail;
    }

    private T Take<T>(string template, Transform? parent) where T : PoolObject
    {
        var taken = pools.Get<T>(template, parent, true);
        _taken.Add(taken);
        return taken;
    }
}
