using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Lobby;

public enum EmptySlotSelectionState
{
    Default = 0,
    Deselected = 1,
    Selected = 2,
}

/// <summary>Base of the cells in which creatures, their things and free places stand.</summary>
public abstract class EntitySlotWidget : PoolObject
{
    private const string PlainName = "Button";

    [Authored]
    private Button _selectionButton = null!;

    [Authored]
    private TutorialButtonWidget? _tutorial;

    /// <summary>Its object's name tells the statistics what was pressed.</summary>
    public Button SelectionButton => _selectionButton;

    public TutorialButtonWidget? Tutorial => _tutorial;

    public bool IsSelected { get; protected set; }

    public bool IsBought { get; set; }

    public abstract void SetSelectionState(EmptySlotSelectionState state);

    /// <summary>Shows that its content was put into a slot.</summary>
    public abstract void SetEquipped(bool isSlot);

    public abstract void SetNotifications(bool hasDot, bool hasGlare);

    public void SetNotifications(NotificationData marks) => SetNotifications(marks.Notify, marks.Glare);

    public override void Clear()
    {
        base.Clear();
        _selectionButton.Clicked.RemoveAllListeners();
        _selectionButton.SceneObject.Name = PlainName;
        if (_tutorial is not null) _tutorial.SceneObject.Active = false;
    }
}
