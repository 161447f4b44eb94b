using Engine;

namespace Client.Effects;

/// <summary>Ends its object some seconds after the start.</summary>
public sealed class DelayedDestroy : Component
{
    [Authored]
    private float _delay = 0;

    protected override void OnStarted() => SceneObject.Destroy(_delay);
}
