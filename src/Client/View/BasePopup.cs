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
    private Button? _veil;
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
    public virtual UIMessage Close { get; } = new() { IsFarewell = true };

    /// <summary>What the back key says.</summary>
    protected virtual UIMessage Back => Close;

    public override void Show()
    {
        if (IsShown) return;
        base.Show();
        _shownAt = Runtime.Current.Clock.Time;
        _veil?.Enabled = FrameMessage.HasAsked;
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
    /// Lets a click beside the popup close it, as long as the player has opened it himself. What comes by itself, or comes back from under
    /// his rewards, comes where he may be clicking other things away: there it takes the cross or the back key.
    /// </summary>
    protected void CloseBeside(Button veil)
    {
        _veil = veil;
        veil.Clicked.AddListener(() =>
        {
            // In scaled time a frame that hangs is short. But it nearly stands still behind a match's results, where there are popups too.
            var clock = Runtime.Current.Clock;
            if (clock.Time - _shownAt >= SecondsToSee * clock.TimeScale) Close.Set();
        });
    }

    protected virtual void OnShow()
    {
    }

    protected virtual void OnHide()
    {
    }
}
