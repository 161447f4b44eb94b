/*
 * Passes clicks on a slide show's buttons to actions that its owner sets. The constructor binds
 * the buttons, and each click looks the action up anew, so it may be set or exchanged later and
 * does nothing while null. After Clear a new controller is needed, since only the constructor
 * binds.
 */
namespace Client.Screens;

/// <summary>What the buttons of a slide show do.</summary>
public interface ITutorController
{
    Action? Close { get; set; }

    Action? Next { get; set; }

    Action? Prev { get; set; }

    Action? Finish { get; set; }

    /// <summary>The buttons do nothing from now on.</summary>
    void Clear();
}

/// <inheritdoc cref="ITutorController"/>
public sealed class TutorController : ITutorController
{
    private readonly TutorControllerWidget _widget;

    public TutorController(TutorControllerWidget widget)
    {
        _widget = widget;
        widget.NextButton?.Clicked.AddListener(() => Next?.Invoke());
        widget.PrevButton?.Clicked.AddListener(() => Prev?.Invoke());
        widget.FinishButton?.Clicked.AddListener(() => Finish?.Invoke());
        widget.CloseButton?.Clicked.AddListener(() => Close?.Invoke());
    }

    public Action? Close { get; set; }

    public Action? Next { get; set; }

    public Action? Prev { get; set; }

    public Action? Finish { get; set; }

    public void Clear()
    {
        // This removes listeners that others have added to these buttons as well.
        foreach (var button in new[] { _widget.NextButton, _widget.PrevButton, _widget.FinishButton, _widget.CloseButton })
            button?.Clicked.RemoveAllListeners();
        Close = Next = Prev = Finish = null;
    }
}
