using Engine;

namespace Client.View;

/// <summary>For a menu, a list or a note that opens within a screen: the back key hides it before it closes anything else.</summary>
public sealed class BackKeyHides : Component
{
    protected override void OnEnabled() => WindowActionsStack.AddAction(Hide);

    protected override void OnDisabled() => WindowActionsStack.Remove(Hide);

    private void Hide() => SceneObject.Active = false;
}
