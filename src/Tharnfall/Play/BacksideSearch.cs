using System.Numerics;
using Client.Battle;
using Engine;
using Engine.Navigation;
using Engine.Physics;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Tharnfall.Play;

/// <summary>Where somebody stands, with what, and the way that he looks in degrees: up is negative.</summary>
internal readonly record struct Standpoint(int Creature, Vector3 Feet, float Yaw, float Pitch);

/// <summary>What a player sees from there that nobody may see.</summary>
/// <param name="Behind">The share of the picture that shows land from its inner side.</param>
/// <param name="Nothing">The share that shows neither land nor sky.</param>
/// <param name="Creature">The share of his creature's box within the picture.</param>
internal readonly record struct Outlook(Standpoint From, float Behind, float Nothing, float Creature)
{
    public float Fault => Behind + Nothing;
}

/// <summary>
/// Finds the places from which players would see a map from behind: stands with creatures of all sizes wherever they can walk, lets the
/// battle camera look all around, and follows rays through its picture to the land. Needs no window.
/// </summary>
internal sealed class BacksideSearch : IDisposable
{
    private const int Columns = 24, Rows = 14;
    private const float Aspect = 16f / 9;
    private const float Farthest = 400;
    private const int LandMask = 1 << LayerIds.CameraBlock;

    /// <summary>The painted sky goes on a little below the horizon, as a slope.</summary>
    private const float SkyFoot = -0.05f;

    private static readonly float[] Pitches = [-15, 0, 20];

    private readonly HostContent _content;
    private readonly TharnWorld _world;
    private readonly NavigationGrid _ways;

    public BacksideSearch(HostContent content, SceneObject camera, string map)
    {
        var id = content.Game.MapDb.GetSettings(map)!.EcsId;
        (_content, _world) = (content, new TharnWorld(content.Physics, "Backsides"));
        _world.InitMap(id);
        _ways = content.Physics.GetMapPrefab(id).GetComponent<NavigationSurface>()!.Grid!;
        Camera = new BattleCameraView(camera, _world);
    }

    public BattleCameraView Camera { get; }

    public void Dispose()
    {
        Camera.Dispose();
        _world.Dispose();
    }

    /// <param name="creatures">Their names in the catalog.</param>
    /// <param name="spacing">Cells of the map's ways from one place to the next.</param>
    /// <param name="turns">Directions from each place.</param>
    public IEnumerable<Outlook> LookAround(IEnumerable<string> creatures, int spacing, int turns)
    {
        foreach (var name in creatures)
        {
            var balance = _content.Game.Catalog.Tharns.First(tharn => tharn.BalancePrefix.ToString() == name).Progression[1];
            var areas = NavigationAreas.GetMask(balance.Size);
            for (var cell = 0; cell < _ways.CellCount; cell++)
            {
                var feet = _ways.GetPosition(cell);
                var place = (new Vector2(feet.X, feet.Z) - _ways.Corner) / _ways.CellSize;
                if ((_ways.GetArea(cell) & areas) == 0 || (int)place.X % spacing != 0 || (int)place.Y % spacing != 0) continue;
                for (var turn = 0; turn < turns; turn++)
                {
                    foreach (var pitch in Pitches)
                        yield return Look(new Standpoint(balance.TharnDbId, feet, 360f * turn / turns, pitch));
                }
            }
        }
    }

    /// <summary>Brings the camera there, to where it comes to rest.</summary>
    public void Stand(in Standpoint from)
    {
        var height = _content.Game.TharnDb.GetUi(from.Creature)!.Height;
        Camera.SetCameraSettings(_content.Game.TharnDb.GetCamera(from.Creature));
        Camera.InitializeCamera(Rotations.FromEuler(new Vector3(from.Pitch, from.Yaw, 0)));
        Camera.UpdateRotation(Vector2.Zero);
        for (var step = 0; step < 5; step++)
        {
            Camera.UpdateCameraView(
                from.Feet + new Vector3(0, height / 2, 0), Rotations.Yaw(from.Yaw), null, 1000, 1000, false, 0.3f, false, 0, false);
        }
    }

    private Outlook Look(in Standpoint from)
    {
        Stand(from);
        var (behind, nothing) = (0, 0);
        var (eye, turn) = (Camera.BattleCamera.Transform.Position, Camera.BattleCamera.Transform.Rotation);
        var slope = MathF.Tan(Camera.BattleCamera.FieldOfView / 2 * Vectors.RadiansPerDegree);
        for (var pixel = 0; pixel < Columns * Rows; pixel++)
        {
            var (x, y) = (((pixel % Columns) + 0.5f) / Columns, ((pixel / Columns) + 0.5f) / Rows);
            var ray = Vector3.Transform(new Vector3(((2 * x) - 1) * slope * Aspect, ((2 * y) - 1) * slope, 1), turn);
            // What is nearer than the lens is not drawn.
            if (Follow(eye + (ray * Camera.BattleCamera.Near), ray, out var hit)) behind += hit.IsFromWithin ? 1 : 0;
            else if (ray.Y < SkyFoot * ray.Length()) nothing++;
        }

        const float all = Columns * Rows;
        return new Outlook(from, behind / all, nothing / all, SeeCreature(from));
    }

    /// <summary>To the land, through the walls that nobody sees.</summary>
    private bool Follow(Vector3 from, Vector3 way, out RayHit hit)
    {
        while (_world.Raycast(from, way, out hit, Farthest, LandMask))
        {
            if (hit.Owner is not InvisibleWall) return true;
            from = hit.Point + (way * 0.01f);
        }

        return false;
    }

    private float SeeCreature(in Standpoint from)
    {
        var height = _content.Game.TharnDb.GetUi(from.Creature)!.Height;
        var seen = 0;
        for (var part = 0; part < 27; part++)
        {
            var at = new Vector3(((part % 3) - 1) * 0.2f, ((part / 3 % 3) * 0.4f) + 0.1f, ((part / 9) - 1) * 0.6f) * height;
            var share = Camera.BattleCamera.WorldToViewport(from.Feet + Vector3.Transform(at, Rotations.Yaw(from.Yaw)));
            if (share is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0.3f }) seen++;
        }

        return seen / 27f;
    }
}
