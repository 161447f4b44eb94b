using Engine;
using Tharn.Sim.Physics;

namespace Client.Creatures;

/// <summary>Loads all files that one thing is shown with. The referrer keeps them loaded while it lives.</summary>
public interface IPrefabResourcesBuilder<out T>
    where T : IPrefabResources
{
    /// <summary>Answers at once; ask the result once a frame how far it is.</summary>
    T GetResourcesAsync(SceneObject referrer, IResourceProvider resourceProvider);

    /// <summary>What can't be loaded is absent from the result, which is complete in any case.</summary>
    T GetResourcesSync(SceneObject referrer, IResourceProvider resourceProvider);
}
