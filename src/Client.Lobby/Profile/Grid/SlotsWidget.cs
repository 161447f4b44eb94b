/*
 * Lays out the cells of a row, marks the selected one and holds a tooltip above a slot. Fill drops
 * the former row, puts the cells under the anchor with the separator before the fourth, and hands
 * their places to the scroll if there is one. ShowTooltip only remembers the slot; OnUpdate moves
 * the tooltip there in each frame. Showing and hiding the row is left to the animation, and
 * without one those calls do nothing.
 */
using System.Numerics;
using Client.Kit;
using Client.Screens;
using Client.Texts;
using Engine;

namespace Client.Lobby;

public enum SlotsWidgetMode
{
    Hidden = 0,
    Fixed = 1,
    Scroll = 2,
}

/// <summary>A row of slots; the fourth stands a little apart.</summary>
public sealed class SlotsWidget : Component
{
    private const int SlotSeparatorPosition = 3;

    /// <summary>
    /// Emptied by Dispose and not by Clear, so the row can still be selected from after Clear until
    /// the next Fill.
    /// </summary>
    private readonly List<EntitySlotWidget> _slots = [];

    /// <summary>Null where the row is always there.</summary>
    [Authored]
    private TeamSlotsAnimation? _animation;

    [Authored]
    private SmartScrollWidget? _scroll;

    /// <summary>Under it are the cells.</summary>
    [Authored]
    private Transform _anchor = null!;

    [Authored]
    private RectTransform? _separator;

    /// <summary>The tooltip stands above this slot.</summary>
    private EntitySlotWidget? _explained;

    /// <summary>Words above a slot.</summary>
    public SceneObject? TutorialTooltip;
    public Text? TutorialTooltipHeader;

    [Authored]
    private RectTransform? _tooltipArrow;

    public IReadOnlyList<EntitySlotWidget> Slots => _slots;

    /// <summary>
    /// Only Hidden is told apart here: Fixed and Scroll open the row in the same way.
    /// </summary>
    public void SetMode(SlotsWidgetMode mode, bool isFromLobby)
    {
        if (mode == SlotsWidgetMode.Hidden) _animation?.Close();
        else if (isFromLobby) _animation?.OpenFromLobby();
        else _animation?.Open(isDeferred: true);
    }

    public void Fill(IReadOnlyCollection<EntitySlotWidget> slots)
    {
        // The count has to start at 0, because the loop below uses it to find the place of the
        // separator.
        Dispose();
        if (_separator is not null) _separator.SceneObject.Active = slots.Count > SlotSeparatorPosition;
        foreach (var slot in slots)
        {
            // Each cell is put last in turn. With three placed, the separator goes last and the
            // fourth cell behind it: 1, 2, 3, separator, 4. This needs the separator to lie under
            // the same parent as the cells. A row of three never gets here and has it switched off
            // above.
            if (_slots.Count == SlotSeparatorPosition) _separator?.SetAsLastSibling();
            slot.Transform.SetParent(_anchor, false);
            slot.Transform.SetAsLastSibling();
            slot.SetSelectionState(EmptySlotSelectionState.Default);
            _slots.Add(slot);
        }

        _scroll?.Init([.. slots.Select(static slot => slot.Rect!)], slots.Count % 2 == 0);
    }

    public void Select(EntitySlotWidget selected)
    {
        foreach (var slot in _slots)
            slot.SetSelectionState(slot == selected ? EmptySlotSelectionState.Selected : EmptySlotSelectionState.Deselected);
        _scroll?.SelectSlot(selected.Rect!, instant: false);
    }

    /// <summary>The row gives way to a question.</summary>
    public void SetConfirmation(bool active)
    {
        // Afterwards the row comes back without delay, unlike in SetMode.
        if (active) _animation?.Hide();
        else _animation?.Open(isDeferred: false);
    }

    public void ChangeContent() => _animation?.Hide();

    /// <summary>Says something about a slot.</summary>
    public void ShowTooltip(EntitySlotWidget slot, string key)
    {
        if (TutorialTooltip is null) return;
        (TutorialTooltip.Active, _explained) = (true, slot);
        TutorialTooltipHeader.Localize(key);
    }

    /// <summary>
    /// Takes away only the tooltip; the cells stay listed until Fill or Dispose.
    /// </summary>
    public void Clear()
    {
        if (TutorialTooltip is not null) TutorialTooltip.Active = false;
    }

    /// <summary>
    /// Fill calls this too, so it doesn't end the widget's life: the scroll is set up again right
    /// after it.
    /// </summary>
    public void Dispose()
    {
        _slots.Clear();
        _scroll?.Dispose();
    }

    /// <summary>A row that was filled in this frame has no places yet, and one that scrolls moves on.</summary>
    protected override void OnUpdate()
    {
        // The remembered slot is not reset when the row is cleared, so it may be gone by now; then
        // the tooltip stays where it is.
        if (TutorialTooltip is not { Active: true } || !_explained.IsAlive()) return;
        var panel = (RectTransform)TutorialTooltip.Transform;
        // Only X follows the slot; the height stays as it was laid out.
        panel.Position = panel.Position with { X = _explained.Transform.Position.X };
        if (_tooltipArrow is not null) PointedPanel.StayInside(panel, _tooltipArrow, new Vector2(0.5f, 0), axis: 0);
    }
}
