using System.Numerics;
using Client.Creatures;
using Engine;
using Engine.Physics;
using Tharn.Net.Gameplay;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>
/// What a battle adds to the scene of any map: who holds the towers, how far a capture is, where the safe zones end, and how barriers
/// break. The places come from the map itself.
/// </summary>
public sealed class MapLook : Asset
{
    public const string FileName = "map_look.asset";

    /// <summary>With a <see cref="TowerVisualController"/>.</summary>
    public SceneObject? Tower;
    public CaptureProjectorColors? Colors;

    /// <summary>Moves an object named "Sink", on the triggers that tell a barrier's state.</summary>
    public AnimatorController? BarrierMotion;

    /// <summary>With a <see cref="SafeZoneController"/>.</summary>
    public SceneObject? SafeZone;
    public float SafeZoneHeight = 2.6f;

    /// <summary>The event that sounds from a damage zone while it hurts.</summary>
    [Names(Named.Sound)] public string DamageZoneSound = "";

    /// <summary>Only the first call for a map does something.</summary>
    /// <param name="map">In the scene that players see.</param>
    /// <param name="world">Its ground.</param>
    public void Dress(Map map, ITharnWorld world)
    {
        if (map.GetComponent<Dressed>() is not null) return;
        map.AddComponent<Dressed>();
        var ground = new GroundShapes(world);
        var arena = map.GetComponent<ModelInstance>();
        arena?.SetTeam(SideColors.Paint(TowerColorState.Neutral));
        foreach (var tower in map.Towers) Dress(tower, arena, ground);
        foreach (var zone in map.SafeZones) Dress(zone, map, ground);
        foreach (var barrier in map.DestructibleObjects) Dress(barrier);
        foreach (var bush in map.Bushes) GiveWay(bush);
        if (DamageZoneSound.Length == 0) return;
        foreach (var zone in map.DamageZones) zone.AddComponent<SoundOnFxPlay>().Sound = DamageZoneSound;
    }

    private static MeshRenderer AddShape(Transform parent, string name, Mesh mesh, string shader)
    {
        var renderer = new SceneObject(name, parent).AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.SharedMaterial = new Material(shader) { Name = name, Queue = Material.TransparentQueue };
        renderer.CastsShadows = false;
        return renderer;
    }

    /// <summary>A burning cell over the solid block that is shot at.</summary>
    private static WeakSpotVisual Dress(TowerWeakSpot weakSpot)
    {
        var mesh = BlockMesh.Create((weakSpot.GetComponent<BoxCollider>()?.Size ?? Vector3.One) + new Vector3(0.05f));
        var block = AddShape(weakSpot.Transform, "Cell", mesh, "cell");
        block.SharedMaterial!.Queue = Material.OpaqueQueue;
        var glow = AddShape(weakSpot.Transform, "Glow", mesh, "unlit-transparent");
        glow.Transform.LocalScale = new Vector3(1.12f);
        // Where the tower makes room for the camera, they would hang in the air.
        block.GivesWay = glow.GivesWay = true;
        block.SceneObject.Active = glow.SceneObject.Active = false;
        return new WeakSpotVisual { Renderer = block, EffectGlow = glow, ExplosionRoot = weakSpot.Transform };
    }

    /// <summary>The arena brings the border of each zone; a second ring inside it fills up.</summary>
    private void Dress(CaptureTower tower, ModelInstance? arena, GroundShapes ground)
    {
        if (Tower is null || tower.Tower is not { } place) return;
        if (Tower.Instantiate(place.Transform).GetComponent<TowerVisualController>() is { } controller
            && place.GetComponent<ModelInstance>() is { } body)
        {
            controller.Colors ??= Colors;
            // A tower is far larger than the weapons whose distances it was given.
            if (body.GetComponent<MeshRenderer>() is { } renderer) (renderer.GivesWay, renderer.FarDistance) = (true, 32);
            controller.Assemble(body, body.FindBone("Ring"), Array.ConvertAll(place.WeakSpots, Dress));
        }

        var radius = tower.Trigger is SphereOverlap sphere ? sphere.Radius : 10;
        var progress = new SceneObject("Progress", tower.Transform);
        var fill = AddShape(
            progress.Transform, "Progress", ground.Ring(tower.Position, radius - 0.55f, 0.45f), "projection").SharedMaterial!;
        fill.Properties.SetColor(NameId.Of("_BaseColor"), Color.Clear);
        fill.Properties.SetColor(NameId.Of("_IndicatorColor"), Color.Clear);
        var projector = tower.AddComponent<ProjectorUpdateBehaviour>();
        projector.Colors = Colors;
        projector.Assemble(arena?.Renderers.FirstOrDefault(part => part.Name == $"Lit.Zone{tower.Index}"), progress);
    }

    /// <summary>The inner line ends the healing of the start that it protects.</summary>
    private void Dress(SafeZone zone, Map map, GroundShapes ground)
    {
        var (at, start) = (zone.Position, map.SpawnZones.FirstOrDefault(start => zone.Contains(start.Transform.Position)));
        var healing = start?.HealTrigger is SphereOverlap sphere ? sphere.Radius : zone.Radius - 1;
        SafeZone?.Instantiate(zone.Transform).GetComponent<SafeZoneController>()?.Assemble(
            ground.Wall(at, zone.Radius, SafeZoneHeight), ground.Ring(at, zone.Radius, 0.3f), ground.Ring(at, healing, 0.25f));
    }

    private void Dress(DestructibleObject barrier)
    {
        if (BarrierMotion is null || barrier.Geometry is not { } block || barrier.Animator is not null) return;
        var sink = new SceneObject("Sink", block.Transform).Transform;
        foreach (var part in block.Transform.Children.ToArray())
        {
            if (part != sink) part.SetParent(sink, false);
        }

        GiveWay(block);
        barrier.Animator = block.AddComponent<Animator>();
        barrier.Animator.Controller = BarrierMotion;
    }

    private static void GiveWay(Component thing)
    {
        foreach (var part in thing.GetComponentsInChildren<MeshRenderer>(true)) part.GivesWay = true;
    }

    private sealed class Dressed : Component;
}
