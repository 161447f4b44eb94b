using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Screens;

/// <summary>
/// Covers the screen while the client waits for an answer; whoever asked hides it. Meanwhile the back key does nothing, like any other
/// press.
/// </summary>
public sealed class TharnSpinnerPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<TharnSpinnerWidget>(prefabsProvider, uiRootProvider, "tharnspinner.prefab", true), ITharnSpinnerPopup
{
    /// <summary>Some orders begin only in the frame after the press.</summary>
    private const int FramesToOrder = 2;

    private SceneObject? _pressed;
    private int _pressedAt;
    private int _shownAt;

    public override void Show()
    {
        if (IsShown) return;
        base.Show();
        _shownAt = Runtime.Current.Clock.Frame;
        ShowPressed();
    }

    protected override void OnWidgetInstantiate() => Runtime.Current.Pointers.Clicked += Remember;

    protected override void OnWidgetDestroy() => Runtime.Current.Pointers.Clicked -= Remember;

    private void Remember(SceneObject pressed)
    {
        (_pressed, _pressedAt) = (pressed, Runtime.Current.Clock.Frame);
        // Other orders begin with the press itself, before it is told here.
        if (IsShown && _shownAt == _pressedAt) ShowPressed();
    }

    private void ShowPressed()
    {
        var isNew = Runtime.Current.Clock.Frame - _pressedAt < FramesToOrder;
        Widget.ShowPressed(isNew && _pressed.IsAlive() ? _pressed.GetComponentInParent<Button>()?.Rect : null);
    }
}
