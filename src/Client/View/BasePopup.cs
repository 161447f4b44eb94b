using Engine;
using Tharn.Content;

namespace Client.View;

/// <summary>Base of screens that lie above the windows and that the back key closes.</summary>
public abstract class BasePopup<T> : BaseWindow<T> where T : Component
{
    private readonly Action _back;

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

    protected virtual void OnShow()
    {
    }

    protected virtual void OnHide()
    {
    }
}
