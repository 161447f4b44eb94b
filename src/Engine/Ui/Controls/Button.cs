namespace Engine;

/// <summary>Tells its listeners when it is clicked.</summary>
public class Button : Control, IPointerClick
{
    public AuthoredEvent Clicked = new();

    public virtual void OnPointerClick(PointerEvent pointer) => Click();

    public void Click()
    {
        if (IsActiveAndEnabled && IsInteractable) Clicked.Invoke();
    }
}
