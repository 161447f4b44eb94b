using Client.Kit;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A row of cells that scrolls to a chosen one. It owns them. No screen of today carries it.</summary>
public sealed class RewardsWidget : Component
{
    private readonly List<EntitySlotWidget> _slots = [];

    [Authored]
    private SmartScrollWidget? _scroll;

    [Authored]
    private Transform _anchor = null!;

    /// <param name="slots">None of those that it holds.</param>
    public void Fill(IEnumerable<EntitySlotWidget> slots)
    {
        foreach (var old in _slots) old.SceneObject.DestroyNow();
        _slots.Clear();
        _scroll?.Dispose();
        foreach (var slot in slots)
        {
            slot.Transform.SetParent(_anchor, false);
            slot.SetSelectionState(EmptySlotSelectionState.Default);
            _slots.Add(slot);
        }

        _scroll?.Init([.. _slots.Select(static slot => slot.Rect!)], snappingOnCenter: true);
    }

    public void Select(EntitySlotWidget slot) => _scroll?.SelectSlot(slot.Rect!, instant: false);
}

/// <summary>A cell of the earlier store.</summary>
public sealed class ShopItemWidget : EntitySlotWidget
{
    [Authored]
    private StateStyleComponent _style = null!;

    private EmptySlotSelectionState _state;

    public override void SetSelectionState(EmptySlotSelectionState state)
    {
        if (state != _state) _style.ApplyStyle((int)(_state = state));
    }

    public override void SetEquipped(bool isSlot)
    {
    }

    public override void SetNotifications(bool hasDot, bool hasGlare)
    {
    }
}
