using Engine;

namespace Client.View;

/// <summary>Takes its object away as soon as it starts: for what only the authors of a template need.</summary>
public sealed class DestroyGameObjectAtStartup : Component
{
    protected override void OnStarted() => SceneObject.Destroy();
}
