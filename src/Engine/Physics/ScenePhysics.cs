using System.Runtime.CompilerServices;

namespace Engine.Physics;

/// <summary>Takes the colliders of scene objects into a physics world: as a map that stands still, or as a body that moves.</summary>
public static class ScenePhysics
{
    private static readonly ConditionalWeakTable<SceneObject, StaticGeometry> Maps = [];

    /// <summary>
    /// The geometry of a map's template, worked out once in a process: all worlds share it, on any thread. The template must not
    /// change afterwards.
    /// </summary>
    public static StaticGeometry GetGeometry(SceneObject template)
    {
        lock (Maps)
        {
            if (!Maps.TryGetValue(template, out var geometry))
            {
                var builder = new StaticGeometryBuilder();
                foreach (var collider in template.GetComponentsInChildren<Collider>(true)) collider.AddTo(builder);

                Maps.Add(template, geometry = builder.Build());
            }

            return geometry;
        }
    }

    /// <summary>Makes an instance of the template the map of the world. The owner of a collider is what queries answer.</summary>
    public static void SetMap(PhysicsWorld world, SceneObject template, SceneObject instance, Func<Collider, object?> findOwner)
    {
        var colliders = instance.GetComponentsInChildren<Collider>(true);
        world.SetGeometry(GetGeometry(template), colliders.Select(findOwner).ToArray());
        for (var i = 0; i < colliders.Count; i++) colliders[i].JoinWorld(world, i);
    }

    /// <summary>All colliders on and below the object move with it from now on, by <see cref="PhysicsBody.Place"/>.</summary>
    public static PhysicsBody CreateBody(SceneObject root, Func<Collider, object?> findOwner)
    {
        var position = root.Transform.Position;
        var rotation = root.Transform.Rotation;
        var parts = root.GetComponentsInChildren<Collider>(true)
            .ConvertAll(collider => collider.JoinBody(position, rotation, findOwner(collider)));
        var body = new PhysicsBody([.. parts]);
        body.Place(position, rotation);
        return body;
    }
}
