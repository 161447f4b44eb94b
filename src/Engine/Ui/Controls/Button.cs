using System.Numerics;

namespace Engine;

/// <summary>Tells its listeners when it is clicked.</summary>
public class Button : Control, IPointerClick
{
    public AuthoredEvent Clicked = new();

    public virtual void OnPointerClick(PointerEvent pointer) => Click();

    /// <summary>For a key: what lies above the button keeps it from the key as from the mouse.</summary>
    public void Press()
    {
        var bounds = Rect!.ScreenBounds;
        var hit = Runtime.Pointers.HitTest(new Vector2(bounds.X + bounds.Z, bounds.Y + bounds.W) / 2)?.Transform;
        // What lies in it may have buttons of its own.
        if (!IsInteractable || (hit != Transform && hit?.IsBelow(Transform) != true)) return;
        // Seen and heard as under the mouse: what it starts may have to wait for a server.
        ShowKeyPress();
        Runtime.Pointers.Click(SceneObject, new PointerEvent());
    }

    public void Click()
    {
        if (IsActiveAndEnabled && IsInteractable) Clicked.Invoke();
    }
}
