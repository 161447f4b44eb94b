/*
 * Creates the visible parts of a map at run time and attaches them to the map's own objects. The
 * public Dress makes the arena first, because the towers look for their zone borders among its
 * renderers, and then goes through towers, bushes, safe zones, damage zones and destructible
 * objects. Shapes that lie on the ground are taken from the physics world, which must therefore
 * hold the ground already. Where a template is not set, only the things that need it stay bare.
 */
using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Net.Gameplay;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>
/// Beside a map: what its land and its things look like. The places come from the map itself, so that nothing has to be placed twice.
/// </summary>
public sealed class MapLook : Component
{
    /// <summary>
    /// Static, so weak spots of equal size share one mesh, across maps too. Changing such a mesh
    /// would change all of them.
    /// </summary>
    private static readonly Dictionary<Vector3, Mesh> Blocks = [];

    private bool _isDressed;

    public Model? Arena;

    /// <summary>With a <see cref="TowerVisualController"/>.</summary>
    public SceneObject? Tower;
    public SceneObject? Barrier;
    public SceneObject? SafeZone;
    public SceneObject? Spring;
    public CaptureProjectorColors? Colors;

    /// <summary>The arena's own plant of which bushes are made.</summary>
    public string BushPlant = "Fern.Crown";

    /// <summary>Once, before anybody looks for the parts.</summary>
    /// <param name="map">Gets its looks.</param>
    /// <param name="world">Its ground.</param>
    public void Dress(Map map, ITharnWorld world)
    {
        // A second call would put another set of looks on top of the first.
        if (_isDressed) return;
        _isDressed = true;
        var arena = Arena is null ? null : ModelInstance.Create(Arena, Arena.Name, Transform);
        arena?.SetTeam(SideColors.Paint(TowerColorState.Neutral));
        var ground = new GroundShapes(world);
        foreach (var tower in map.Towers) Dress(tower, arena, ground);
        foreach (var bush in map.Bushes) Dress(bush, ground);
        foreach (var zone in map.SafeZones) SafeZone?.Instantiate(zone.Transform).GetComponent<SafeZoneBorder>()?.Build(zone, ground);
        foreach (var zone in map.DamageZones) Dress(zone, ground);
        foreach (var barrier in map.DestructibleObjects) Dress(barrier);
    }

    /// <summary>
    /// Makes a new material for each shape, so its color and queue can be changed without touching
    /// others. It starts in the transparent queue; an opaque shape has to change that afterwards.
    /// </summary>
    private static MeshRenderer AddShape(Transform parent, string name, Mesh mesh, string shader)
    {
        var renderer = new SceneObject(name, parent).AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.SharedMaterial = new Material(shader) { Name = name, Queue = Material.TransparentQueue };
        renderer.CastsShadows = false;
        return renderer;
    }

    /// <summary>The arena brings the border of each zone; a second ring inside it fills up.</summary>
    private void Dress(CaptureTower tower, ModelInstance? arena, GroundShapes ground)
    {
        // Without a template or a tower body the capture zone gets no progress ring either.
        if (Tower is null || tower.Tower is not { } place) return;
        var look = Tower.Instantiate(place.Transform);
        var controller = look.GetComponentInChildren<TowerVisualController>(true);
        if (controller is not null)
        {
            // Colors that the tower template brings itself take precedence over those of the map.
            controller.Colors ??= Colors;
            // The controller is assembled only with a model to work on. The weak spot visuals keep
            // the order of the tower's weak spots.
            if (look.GetComponentInChildren<ModelInstance>(true) is { } body)
                controller.Assemble(body, body.FindBone("Ring"), Array.ConvertAll(place.WeakSpots, DressWeakSpot));
        }

        // A trigger of another shape has no radius to read, so 10 is taken.
        var radius = tower.Trigger is SphereOverlap sphere ? sphere.Radius : 10;
        var progress = new SceneObject("Progress", tower.Transform);
        var fill = AddShape(progress.Transform, "Progress", ground.Ring(tower.Position, radius - 0.55f, 0.45f), "projection").SharedMaterial!;
        // Both colors start clear, so the ring is not seen until one of them is set.
        fill.Properties.SetColor(NameId.Of("_BaseColor"), Color.Clear);
        fill.Properties.SetColor(NameId.Of("_IndicatorColor"), Color.Clear);
        var projector = tower.AddComponent<ProjectorUpdateBehaviour>();
        projector.Colors = Colors;
        // The border is found by name: the tower with index 2 needs a part called "Lit.Zone2" in
        // the arena model. Without an arena or such a part, the projector gets null.
        projector.Assemble(arena?.Renderers.FirstOrDefault(part => part.Name == $"Lit.Zone{tower.Index}"), progress);
    }

    /// <summary>A burning cell over the solid block that is shot at.</summary>
    private static WeakSpotVisual DressWeakSpot(TowerWeakSpot weakSpot)
    {
        // Slightly larger than the collider, so that the faces do not coincide with the block's: a
        // side of 1 becomes 1.05. A weak spot without a box counts as 1 on each side.
        var size = (weakSpot.GetComponent<BoxCollider>()?.Size ?? Vector3.One) + new Vector3(0.05f);
        if (!Blocks.TryGetValue(size, out var mesh)) Blocks.Add(size, mesh = BlockMesh.Create(size));
        var block = AddShape(weakSpot.Transform, "Cell", mesh, "cell");
        block.SharedMaterial!.Queue = Material.OpaqueQueue;
        var glow = AddShape(weakSpot.Transform, "Glow", mesh, "unlit-transparent");
        // Larger again, so that it surrounds the cell: 1.05 becomes about 1.18.
        glow.Transform.LocalScale = new Vector3(1.12f);
        // Both start switched off; whoever uses the visual has to switch them on.
        block.SceneObject.Active = glow.SceneObject.Active = false;
        return new WeakSpotVisual { Renderer = block, EffectGlow = glow, ExplosionRoot = weakSpot.Transform };
    }

    private void Dress(Bush bush, GroundShapes ground)
    {
        // Without an arena, or if it has no mesh of that name, the bush gets neither leaves nor a
        // thin material.
        if (Arena is null || !Arena.Meshes.TryGetValue(BushPlant, out var plant)) return;
        var radius = bush.EffectTrigger is SphereOverlap sphere ? sphere.Radius : 4;
        var renderer = new SceneObject("Leaves", bush.Transform).AddComponent<MeshRenderer>();
        // A size of 2 gives a height of 2.4. The index serves as seed, so a bush grows the same
        // way each time.
        renderer.Mesh = BushMesh.Grow(plant, bush.Position, radius, 1.5f + (bush.Size * 0.45f), ground, bush.Index);
        renderer.SharedMaterial = new Material("fern") { Name = "Bush" };
        var thin = new Material("glass") { Name = "Thin bush", Queue = Material.TransparentQueue };
        thin.Color = new Color(0.9f, 1, 0.9f, 0.28f);
        bush.Dress([renderer], thin);
    }

    private void Dress(DamageZone zone, GroundShapes ground)
    {
        if (Spring is null) return;
        var radius = zone.EffectTrigger is SphereOverlap sphere ? sphere.Radius : 4;
        var look = Spring.Instantiate(zone.Transform);
        // The radius is used as a scale, so the template has to be made with a radius of 1. Its
        // height is left alone.
        look.Transform.LocalScale = new Vector3(radius, 1, radius);
        look.Transform.Position = ground.OnGround(zone.Transform.Position);
        zone.Visual = look.Transform;
        zone.Animator = look.GetComponentInChildren<Animator>(true);
    }

    private void Dress(DestructibleObject barrier)
    {
        if (Barrier is null) return;
        var look = Barrier.Instantiate(barrier.Transform);
        // The block that stands in the way knows how it is turned.
        if (barrier.Geometry is { } block) look.Transform.Rotation = block.Transform.Rotation;
        // Null when the template has no animator.
        barrier.Animator = look.GetComponentInChildren<Animator>(true);
    }
}
