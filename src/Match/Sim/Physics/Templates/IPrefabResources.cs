using Engine;
using Tharn.Sim.Physics.Objects;
using IAsyncResult = Engine.IAsyncResult;

namespace Tharn.Sim.Physics;

/// <summary>A template on its way, together with what dresses its copies.</summary>
public interface IPrefabResources : IAsyncResult
{
    IAsyncResult<SceneObject> Prefab { get; }

    void ApplyResources(ITharnResourcesApplicable applicable);
}
