using System.Numerics;
using Engine;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>A scene with sun, sky and ground, on which exhibits are placed.</summary>
internal sealed class Stage
{
    public static readonly Color Ember = Color.FromBytes(0xE4, 0x56, 0x0C);
    public static readonly Color Tide = Color.FromBytes(0x12, 0x4F, 0xC4);
    public static readonly Color Nobody = Color.FromBytes(0x8E, 0x8E, 0x84);

    private readonly Kiln _kiln;

    public Stage(Runtime runtime, Kiln kiln)
    {
        _kiln = kiln;
        var shared = kiln.Shared();
        runtime.Graphics.GlobalTextures[NameId.Of("_Grain")] = shared.Textures["Grain"];
        runtime.Graphics.GlobalTextures[NameId.Of("_Scales")] = shared.Textures["Scales"];
        var sun = new SceneObject("Sun").AddComponent<Light>();
        sun.Transform.Rotation = Rotations.Look(-Kiln.Sun);
        (sun.Color, sun.Intensity, sun.CastsShadows) = (new Color(1, 0.695f, 0.4066f), 3.05f, true);
        new SceneObject("Air").AddComponent<Atmosphere>().Sky = shared.Textures["Sky"];
        Camera = new SceneObject("Camera").AddComponent<Camera>();
        (Camera.FieldOfView, Camera.Near, Camera.Far) = (54, 0.25f, 420);
        GGXRenderSettings.ShadowDistance = 60;
    }

    public Camera Camera { get; }

    public Func<float, float, float>? Ground { get; private set; }

    public void AddFloor()
    {
        var pen = new MeshPen().With(0x766A58, 0.05f);
        pen.Turn(new Vector3(0, -0.4f, 0), Vector3.UnitY, 64, false, new Vector2(0, 60), new Vector2(0.4f, 60), new Vector2(0.4f, 0));
        var floor = new SceneObject("Floor").AddComponent<MeshRenderer>();
        floor.Mesh = pen.ToMesh("Floor");
        floor.SharedMaterial = new Material("lit");
        floor.CastsShadows = false;
    }

    public Model AddArena(string name)
    {
        var arena = _kiln.Arena(name);
        ModelInstance.Create(arena, name).SetTeam(Nobody);
        var tower = _kiln.Landmark("tower");
        foreach (var place in arena.Copies["Tower"]) ModelInstance.Create(tower, "Tower").Transform.Position = place.At;
        Ground = new GroundProbe(arena).Height;
        return arena;
    }

    public ModelInstance AddAnimal(Model animal, Model? weapon, Color team, Vector3 at, float heading)
    {
        var instance = ModelInstance.Create(animal, "Animal");
        instance.SetTeam(team);
        instance.Transform.Position = at with { Y = Ground?.Invoke(at.X, at.Z) ?? 0 };
        instance.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, heading);
        var gait = instance.AddComponent<Gait>();
        gait.Ground = Ground;
        for (var seat = 0; weapon is not null && seat < animal.Rig!.Body!.Seats.Length; seat++)
        {
            var mounted = ModelInstance.Create(weapon, "Weapon", instance.CreateSeat(seat));
            mounted.SetTeam(team);
            mounted.AddComponent<Turret>().Carrier = gait;
        }

        return instance;
    }

    /// <summary>Walks the camera slowly around a point.</summary>
    public void Orbit(Vector3 middle, float distance, float start, float rise = 0.12f)
    {
        var orbit = Camera.AddComponent<Orbit>();
        (orbit.Middle, orbit.Distance, orbit.Start, orbit.Rise) = (middle, distance, start, rise);
    }
}

internal sealed class Orbit : Component
{
    public Vector3 Middle;
    public float Distance;
    public float Start;
    public float Rise;

    protected override void OnLateUpdate()
    {
        var (sine, cosine) = MathF.SinCos(Start + ((float)Clock.Time * 0.2f));
        Transform.Position = Middle + (new Vector3(sine, Rise, cosine) * Distance);
        Transform.LookAt(Middle);
    }
}
