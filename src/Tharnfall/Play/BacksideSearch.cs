using System.Numerics;
using Client.Battle;
using Engine;
using Engine.Navigation;
using Tharn.Sim.Physics;
using Tharnfall.Commands;
using Tharnfall.Gallery;

namespace Tharnfall.Play;

/// <summary>Where somebody stands or lies, with what, and the way that he looks in degrees: up is negative.</summary>
internal readonly record struct Standpoint(int Creature, Vector3 Feet, float Yaw, float Pitch, bool IsDead = false);

/// <summary>What a player sees from there.</summary>
/// <param name="Behind">The share of the picture that shows land from its inner side.</param>
/// <param name="Nothing">The share that shows neither land nor sky.</param>
/// <param name="Creature">The share of his creature that can be seen: within the picture, and not behind land.</param>
internal readonly record struct Outlook(Standpoint From, float Behind, float Nothing, float Creature)
{
    /// <summary>What nobody may see.</summary>
    public float Fault => Behind + Nothing;
}

/// <summary>
/// Finds the places from which players would see a map from behind: stands with creatures of all sizes wherever they can walk, lets the
/// battle camera look all around, and counts in small pictures what the land's shaders mark. Of the map only its land is drawn, and a block
/// in the place of the creature.
/// </summary>
internal sealed class BacksideSearch : IDisposable
{
    private const int Width = 160, Height = 90;

    /// <summary>No camera of the game looks at these layers alone.</summary>
    private const int LandLayer = 29, CreatureLayer = 30;

    private const string CameraFile = "battle_camera.prefab";

    /// <summary>Whoever died looks on from farther and farther away.</summary>
    private const double DeathSeconds = 5;

    private static readonly int Marks = NameId.Of("_MARKS");
    private static readonly float[] Pitches = [-15, 0, 20];

    private readonly MatchTheatre _theatre;
    private readonly TharnWorld _world;
    private readonly NavigationGrid _ways;
    private readonly RenderTexture _picture = new(Width, Height);
    private readonly MeshRenderer _creature;
    private SceneObject? _body;

    public BacksideSearch(MatchTheatre theatre, string map)
    {
        var id = theatre.Content.Game.MapDb.GetSettings(map)!.EcsId;
        (_theatre, _world) = (theatre, new TharnWorld(theatre.Content.Physics, "Backsides"));
        _world.InitMap(id);
        _ways = theatre.Content.Physics.GetMapPrefab(id).GetComponent<NavigationSurface>()!.Grid!;
        Camera = new BattleCameraView(theatre.Library.Load<SceneObject>(CameraFile), _world);
        _creature = new SceneObject("Creature") { Layer = CreatureLayer }.AddComponent<MeshRenderer>();
        _creature.Mesh = BlockMesh.Create(new Vector3(0.4f, 0.8f, 1.2f));
        _creature.SharedMaterial = new Material("unlit");
        _creature.SharedMaterial.Properties.SetColor(NameId.Of("_Color"), new Color(0, 1, 0, 1));
    }

    private BattleCameraView Camera { get; }

    private Runtime Runtime => _theatre.Runtime;

    public void Dispose()
    {
        Camera.Dispose();
        _world.Dispose();
        _creature.SceneObject.DestroyNow();
    }

    /// <param name="creatures">Their names in the catalog.</param>
    /// <param name="spacing">Cells of the map's ways from one place to the next.</param>
    /// <param name="turns">Directions from each place.</param>
    /// <param name="isWanted">Which places on the ground to look at.</param>
    public IEnumerable<Outlook> LookAround(IEnumerable<string> creatures, int spacing, int turns, Func<Vector2, bool> isWanted)
    {
        using var onlyLand = new OnlyLand(Runtime);
        foreach (var name in creatures)
        {
            var creature = _theatre.Content.Game.Catalog.Tharns.FirstOrDefault(tharn => tharn.BalancePrefix.ToString() == name)
                ?? throw new UsageException($"There is no creature \"{name}\".");
            var balance = creature.Progression[1];
            var areas = NavigationAreas.GetMask(balance.Size);
            for (var cell = 0; cell < _ways.CellCount; cell++)
            {
                var feet = _ways.GetPosition(cell);
                var place = (new Vector2(feet.X, feet.Z) - _ways.Corner) / _ways.CellSize;
                if ((_ways.GetArea(cell) & areas) == 0 || (int)place.X % spacing != 0 || (int)place.Y % spacing != 0) continue;
                if (!isWanted(new Vector2(feet.X, feet.Z))) continue;
                for (var turn = 0; turn < turns; turn++)
                {
                    var straight = new Standpoint(balance.TharnDbId, feet, 360f * turn / turns, 0);
                    foreach (var pitch in Pitches) yield return Look(straight with { Pitch = pitch });
                    yield return Look(straight with { IsDead = true });
                }
            }
        }
    }

    /// <summary>Brings the camera there, to where it comes to rest.</summary>
    public void Stand(in Standpoint from)
    {
        var height = _theatre.Content.Game.TharnDb.GetUi(from.Creature)!.Height;
        Camera.SetCameraSettings(_theatre.Content.Game.TharnDb.GetCamera(from.Creature));
        Camera.InitializeCamera(Rotations.FromEuler(new Vector3(from.Pitch, from.Yaw, 0)));
        Camera.UpdateRotation(Vector2.Zero);
        var middle = from.Feet + new Vector3(0, height / 2, 0);
        for (var step = 0; step < 5; step++)
        {
            Camera.UpdateCameraView(
                middle, Rotations.Yaw(from.Yaw), null, towerDistance: 1000, closestTharnDistance: 1000, isZoomedIn: false, 0.3f,
                preventTracking: false, velocityMagnitude: 0, isArtilleryMode: false);
        }

        _creature.Transform.SetPositionAndRotation(middle, Rotations.Yaw(from.Yaw));
        _creature.Transform.LocalScale = new Vector3(height);
        if (!from.IsDead) return;
        Camera.ShowDeathSequence();
        for (var step = 0; step < 10; step++) Runtime.Step(DeathSeconds / 10);
        Camera.StopSequence();
    }

    /// <summary>Shows the creature itself in the place of its block, for whoever looks at a picture.</summary>
    public void ShowBody(in Standpoint from)
    {
        _body?.DestroyNow();
        var name = _theatre.Content.Game.TharnDb.GetRender(from.Creature)!.LobbyRenderPrefabName;
        _body = _theatre.Library.Load<SceneObject>(name).Instantiate(from.Feet, Rotations.Yaw(from.Yaw));
        _creature.SceneObject.Active = false;
    }

    private Outlook Look(in Standpoint from)
    {
        Stand(from);
        var camera = Camera.BattleCamera;
        (camera.ShowsInside, camera.CullingMask) = (true, (1 << LandLayer) | (1 << CreatureLayer));
        var (behind, nothing, seen) = Count(Draw(camera));
        (camera.CullingMask, camera.Clear) = (1 << CreatureLayer, CameraClear.Color);
        var (_, _, whole) = Count(Draw(camera));
        (camera.ShowsInside, camera.CullingMask, camera.Clear) = (false, -1, CameraClear.Sky);
        // High above his creature a dead player sees the haze beyond the end of the land.
        return new Outlook(from, behind, from.IsDead ? 0 : nothing, whole > 0 ? seen / whole * FindInside() : 0);
    }

    private byte[] Draw(Camera camera)
    {
        Runtime.Graphics.GlobalKeywords[Marks] = true;
        camera.Target = _picture;
        camera.Render();
        camera.Target = null;
        Runtime.Graphics.GlobalKeywords[Marks] = false;
        _picture.ReadBack();
        return _picture.Pixels;
    }

    /// <summary>As shares of the picture: red is the inner side of land, blue is nothing, green the creature.</summary>
    private static (float Behind, float Nothing, float Creature) Count(byte[] pixels)
    {
        var (behind, nothing, creature) = (0, 0, 0);
        for (var pixel = 0; pixel < pixels.Length; pixel += 4)
        {
            if (pixels[pixel] > 100) behind++;
            else if (pixels[pixel + 2] > 100) nothing++;
            else if (pixels[pixel + 1] > 100) creature++;
        }

        const float all = Width * Height;
        return (behind / all, nothing / all, creature / all);
    }

    /// <summary>The share of the creature's block that lies within the picture.</summary>
    private float FindInside()
    {
        var inside = 0;
        for (var part = 0; part < 27; part++)
        {
            var at = new Vector3(((part % 3) - 1) * 0.2f, ((part / 3 % 3) - 1) * 0.4f, ((part / 9) - 1) * 0.6f);
            var share = Camera.BattleCamera.WorldToViewport(Vector3.Transform(at, _creature.Transform.LocalToWorld));
            if (share is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 }) inside++;
        }

        return inside / 27f;
    }

    /// <summary>Puts the land on a layer of its own for a while, so that nothing else need be drawn.</summary>
    private sealed class OnlyLand : IDisposable
    {
        private readonly List<(SceneObject Thing, int Layer)> _land = [];

        public OnlyLand(Runtime runtime)
        {
            foreach (var renderer in runtime.Tracked<Renderer>())
            {
                if (renderer.IsLand) _land.Add((renderer.SceneObject, renderer.SceneObject.Layer));
            }

            foreach (var (thing, _) in _land) thing.Layer = LandLayer;
        }

        public void Dispose()
        {
            foreach (var (thing, layer) in _land) thing.Layer = layer;
        }
    }
}
