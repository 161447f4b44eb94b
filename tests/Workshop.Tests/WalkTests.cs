using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Content;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;
using Map = Tharn.Sim.Physics.Objects.Map;

namespace Workshop.Tests;

/// <summary>Explores the arenas on foot, as players do: straight on in every direction, from every place that this leads to.</summary>
public class WalkTests
{
    private const int Ways = 16;
    private const int Ticks = 6;

    /// <summary>Metres in a tick, as the quick ones walk.</summary>
    private const float Speed = 0.5f;

    private static readonly ContentLibrary Library =
        ContentBuilder.FindAbove(MapNavigation.Agents).Open(new TypeCatalog(typeof(TharnWorld).Assembly), ContentHalf.Physics);

    /// <summary>Of all creatures, the narrowest first.</summary>
    private static readonly CharacterShape[] Shapes = LoadShapes();

    /// <summary>
    /// A corner holds whoever walks into it, and lets him go when he turns. A gap between two things that is a little too narrow holds him
    /// in most directions: players take that for a game that hangs.
    /// </summary>
    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void NoGapHoldsACreature(string arena) =>
        Assert.Empty(FindHeld(arena, [Shapes[0], Shapes[Shapes.Length / 2], Shapes[^1]], Ways, 0.32f, Ways / 2));

    /// <summary>A tree before a niche may leave room to turn behind it, and no way out, and that for a single size of all.</summary>
    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void NoNicheKeepsACreature(string arena) => Assert.Empty(FindHeld(arena, Shapes, 4, 1.4f, Ways / 4));

    /// <param name="tries">Directions in which each place is left to find others.</param>
    /// <param name="away">Metres that count as leaving.</param>
    /// <param name="least">Directions in which a place has to let go.</param>
    private static List<string> FindHeld(string arena, CharacterShape[] shapes, int tries, float away, int least)
    {
        var template = Library.Load<SceneObject>(arena + "_p.prefab");
        var start = template.GetComponent<Map>()!.SpawnZones[0].Transform.Position;
        return [.. shapes.AsParallel()
            .SelectMany(shape => Explore(ScenePhysics.GetGeometry(template), shape, start, tries, away, least))];
    }

    private static CharacterShape[] LoadShapes()
    {
        var content = new GameContent(Library);
        return [.. content.Catalog.Tharns
            .Select(tharn => Library.Load<SceneObject>(content.TharnDb.GetLogic(tharn.TharnDbId)!.FormPrefabName))
            .Select(form => form.GetComponent<TharnBody>()!.Controller!.Shape).OrderBy(shape => shape.Radius)];
    }

    private static List<string> Explore(StaticGeometry geometry, CharacterShape shape, Vector3 start, int tries, float away, int least)
    {
        var world = new PhysicsWorld();
        world.SetGeometry(geometry);
        var (open, seen, tried, held) = (new Queue<Vector3>([start]), new HashSet<Vector3>(), new HashSet<Vector3>(), new List<string>());
        while (open.TryDequeue(out var from))
        {
            for (var way = 0; way < Ways; way += Ways / tries)
            {
                var to = Walk(world, shape, from, way, out var isStill);
                if (seen.Add(Round(to, 2.5f))) open.Enqueue(to);
                if (!isStill || !tried.Add(Round(to, 0.5f))) continue;

                var free = Enumerable.Range(0, Ways)
                    .Count(turn => Vectors.HorizontalDistanceSquared(Walk(world, shape, to, turn, out _), to) > away * away);
                if (free < least) held.Add($"A creature of radius {shape.Radius} at {to} can leave in {free} of {Ways} directions");
            }
        }

        Assert.True(seen.Count > 500, $"Only {seen.Count} places were reached");
        return held;
    }

    private static Vector3 Walk(PhysicsWorld world, in CharacterShape shape, Vector3 position, int way, out bool isStill)
    {
        var (sine, cosine) = MathF.SinCos(way * MathF.Tau / Ways);
        var (fall, before) = (0f, position);
        for (var tick = 0; tick < Ticks; tick++)
        {
            before = position;
            fall -= 0.49f;
            var step = new Vector3(sine * Speed, fall, cosine * Speed);
            (position, var isGrounded) = world.Move(shape, LayerIds.WalkMask, position, step);
            if (isGrounded) fall = 0;
        }

        isStill = Vector3.DistanceSquared(before, position) < 0.001f;
        return position;
    }

    private static Vector3 Round(Vector3 place, float step) =>
        new(MathF.Round(place.X / step), MathF.Round(place.Y / step / 2), MathF.Round(place.Z / step));
}
