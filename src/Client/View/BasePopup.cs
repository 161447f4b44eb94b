using Engine;
using Tharn.Content;

namespace Client.View;

/// <summary>Base of screens that lie above the windows and that the back key closes.</summary>
public abstract class BasePopup<T> : BaseWindow<T> where T : Component
{
    /// <summary>
    /// So long a popup must be there before a click beside it closes it: a double click that has opened it does not mean that.
    /// </summary>
    private const double SecondsToSee = 0.5;

    private readonly Action _back;
    private double _shownAt;

    protected BasePopup(
        IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, string screenId, bool blockRaycast,
        IUiPoolManager? uiPoolManager = null, params ReadOnlySpan<string> resourceIds)
        : base(prefabsProvider, uiRootProvider, screenId, blockRaycast, uiPoolManager, resourceIds) =>
        _back = () =>
        {
            Back.Set();
            // The popup closes only if its owner wants it to; until then the key keeps working.
            WindowActionsStack.AddAction(_back!);
        };

    /// <summary>The player wants it closed. Whoever opened it hides it.</summary>
    public virtual UIMessage Close { get; } = new();

    /// <summary>What the back key says.</summary>
    protected virtual UIMessage Back => Close;

    public override void Show()
    {
        if (IsShown) return;
        base.Show();
        _shownAt = Runtime.Current.Clock.Time;
        OnShow();
        WindowActionsStack.AddAction(_back);
    }

    public override void Hide()
    {
        if (!IsShown) return;
        WindowActionsStack.Remove(_back);
        OnHide();
        base.Hide();
    }

    public override void Dispose()
    {
        WindowActionsStack.Remove(_back);
        base.Dispose();
    }

    /// <summary>
    /// Lets a click beside the popup close it. Those that have a cross do; what tells something only once, or wants an answer, does not:
    /// the click might have been meant for what it covers.
    /// </summary>
    protected void CloseBeside(Button veil) => veil.Clicked.AddListener(() =>
    {
        // In scaled time a frame that hangs is short. But it nearly stands still behind a match's results, where there are popups too.
        var clock = Runtime.Current.Clock;
        if (clock.Time - _shownAt >= SecondsToSee * clock.TimeScale) Close.Set();
    });

    protected virtual void OnShow()
    {
    }

    protected virtual void OnHide()
    {
    }
}
