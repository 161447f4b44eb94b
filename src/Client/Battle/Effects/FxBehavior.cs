using Engine;

namespace Client.Battle;

/// <summary>Base of the components on effect templates. Their objects are pooled, so they are shown and hidden, never destroyed.</summary>
public abstract class FxBehavior : Component
{
    /// <summary>The pool that the object belongs to.</summary>
    [NotAuthored]
    public int PrefabId;

    public void SetVisibility(bool isVisible) => SceneObject.Active = isVisible;
}

/// <summary>An effect that goes on for a moment after its end, such as a trail that fades.</summary>
public class TimedDisposeFxBehavior : FxBehavior
{
    /// <summary>Seconds until its pool takes it back.</summary>
    public double DestroyDelayS;
}
