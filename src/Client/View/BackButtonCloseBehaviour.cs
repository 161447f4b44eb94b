using Client.Kit;
using Engine;

namespace Client.View;

/// <summary>
/// Closes a popup by its back button and by the back key. The popup's owner asks <see cref="Close"/> each frame. For templates without a
/// class of their own: a <see cref="BasePopup{T}"/> does it by itself.
/// </summary>
public sealed class BackButtonCloseBehaviour : Component
{
    [Authored]
    private Button _backButton = null!;

    private Action? _goBack;

    public UIMessage Close { get; } = new();

    protected override void OnEnabled()
    {
        _backButton.Does(Close.Set);
        WindowActionsStack.AddAction(_goBack ??= GoBack);
    }

    protected override void OnDisabled() => WindowActionsStack.Remove(_goBack!);

    /// <summary>The key goes on working for as long as the popup is open.</summary>
    private void GoBack()
    {
        Close.Set();
        WindowActionsStack.AddAction(_goBack!);
    }
}
