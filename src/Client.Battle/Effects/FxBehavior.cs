using Engine;

namespace Client.Battle;

/// <summary>Base of the components on effect templates. Their objects are pooled, so they are shown and hidden, never destroyed.</summary>
public abstract class FxBehavior : Component
{
    /// <summary>The pool that the object belongs to.</summary>
    [NotAuthored]
    public int PrefabId;

    public void SetVisibility(bool isVisible) => SceneObject.Active = isVisible;

    /// <summary>Call in each frame for what belongs to a weapon: it is where the bone is, as large, and seen while that is.</summary>
    /// <param name="outlastsBone">Seen even while the bone is hidden.</param>
    public void SitOn(Transform bone, bool outlastsBone = false)
    {
        if (!bone.IsDestroyed) (Transform.Position, Transform.LocalScale) = (bone.Position, bone.WorldScale);
        SetVisibility(outlastsBone || bone.SceneObject.ActiveInHierarchy);
    }
}

/// <summary>An effect that goes on for a moment after its end, such as a trail that fades.</summary>
public class TimedDisposeFxBehavior : FxBehavior
{
    /// <summary>Seconds until its pool takes it back.</summary>
    public double DestroyDelayS;
}
