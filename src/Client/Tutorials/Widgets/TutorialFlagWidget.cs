using Engine;

namespace Client.Tutorials;

/// <summary>What a hint looks like on a screen. It is off until somebody shows it.</summary>
public class TutorialFlagWidget : Component
{
    public virtual void Show() => SceneObject.Active = true;

    public virtual void Hide() => SceneObject.Active = false;

    /// <summary>The player has done what it asked for.</summary>
    public virtual void Complete() => SceneObject.Active = false;
}
