using System.Numerics;
using Engine;
using Engine.Navigation;
using Engine.Physics;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;
using Map = Tharn.Sim.Physics.Objects.Map;

namespace Workshop.Tests;

/// <summary>The game's own content, built: what is drawn, what the simulation knows of it, and whether bots find their way.</summary>
public sealed class BuiltContentTests : IDisposable
{
    private static readonly ContentBuilder Builder = ContentBuilder.FindAbove(MapNavigation.Agents);

    private readonly Runtime _runtime = new();
    private readonly ContentLibrary _library = Builder.Open(new TypeCatalog(typeof(TharnWorld).Assembly), ContentHalf.Physics);

    public void Dispose() => _runtime.Dispose();

    [Theory]
    [MemberData(nameof(GrowthTests.Files), "creatures", MemberType = typeof(GrowthTests))]
    public void ShotsHitACreatureWhereItIsSeen(string name)
    {
        var meshes = Builder.GetModel("creatures", name).Meshes.Where(mesh => mesh.Key.EndsWith('0')).Select(mesh => mesh.Value).ToList();
        var (min, max) = (meshes.Select(mesh => mesh.Min).Aggregate(Vector3.Min), meshes.Select(mesh => mesh.Max).Aggregate(Vector3.Max));
        var drawn = new PhysicsWorld();
        drawn.SetGeometry(Geometry(
            builder => meshes.ForEach(mesh => builder.AddMesh(mesh.Positions, mesh.Triangles, Matrix4x4.Identity, 0))));
        var template = _library.Load<SceneObject>(name + "_p.prefab");
        var body = ScenePhysics.CreateBody(template.Instantiate(_runtime.Scenes.Active), part => part);
        var simulated = new PhysicsWorld();
        simulated.SetBodies([body]);

        var (random, seen, hit, both, gap) = (new Random(7), 0, 0, 0, 0f);
        for (var ray = 0; ray < 4000; ray++)
        {
            // From all around and a little above, as shots come.
            var (sine, cosine) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            var way = Vector3.Normalize(new Vector3(sine, -0.35f * random.NextSingle(), cosine));
            var share = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle());
            var from = min + ((max - min) * share) - (way * 30);
            var isSeen = drawn.Raycast(from, way, 60, 1, false, out var onSkin);
            var isHit = simulated.Raycast(from, way, 60, 1 << LayerIds.Default, false, out var onPart);
            (seen, hit) = (seen + (isSeen ? 1 : 0), hit + (isHit ? 1 : 0));
            if (!isSeen || !isHit) continue;
            both++;
            gap += MathF.Abs(onSkin.Distance - onPart.Distance);
        }

        Assert.True(both > seen * 0.84f, $"{both} of {seen} shots at what is seen hit");
        Assert.True(both > hit * 0.8f, $"{both} of {hit} hits are on what is seen");
        Assert.InRange(gap / both, 0, 0.3f);
    }

    /// <summary>The help with aiming sends shots to these places. A weak spot glows a little above its own.</summary>
    [Theory]
    [MemberData(nameof(GrowthTests.Files), "creatures", MemberType = typeof(GrowthTests))]
    public void WhoAimsAtACreaturesMiddleOrWeakSpotHitsItFromAllSides(string name)
    {
        var creature = _library.Load<SceneObject>(name + "_p.prefab").Instantiate(_runtime.Scenes.Active);
        var world = new PhysicsWorld();
        world.SetBodies([ScenePhysics.CreateBody(creature, part => part)]);
        foreach (var target in creature.GetComponentsInChildren<TargetBehaviour>(true))
        {
            for (var turn = 0; turn < 360; turn += 10)
            {
                var (way, glow) = (Rotations.Forward(Rotations.Yaw(turn)), new Vector3(0, 0.08f, 0));
                foreach (var at in (ReadOnlySpan<Vector3>)[target.Center, target.Center + glow])
                {
                    var isHit = world.Raycast(at - (way * 30), way, 60, 1 << LayerIds.Default, false, out _);
                    Assert.True(isHit, $"a shot at {turn} degrees to {at} flies past");
                }
            }
        }
    }

    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void ShotsMeetAnArenaWhereItIsSeen(string name)
    {
        var arena = Builder.GetModel("arenas", name);
        var tower = Builder.GetModel("landmarks", "tower").Meshes["Body0"];
        var drawn = new PhysicsWorld();
        drawn.SetGeometry(Geometry(builder =>
        {
            foreach (var (part, mesh) in arena.Meshes)
            {
                if (part.Split('.')[0] is "Land" or "Plain") builder.AddMesh(mesh.Positions, mesh.Triangles, Matrix4x4.Identity, 0);
                if (!part.StartsWith("Stone.", StringComparison.Ordinal)) continue;
                foreach (var copy in arena.Copies[part]) builder.AddMesh(mesh.Positions, mesh.Triangles, Place(copy), 0);
            }

            foreach (var copy in arena.Copies["Tower"]) builder.AddMesh(tower.Positions, tower.Triangles, Place(copy), 0);
        }));
        var simulated = new PhysicsWorld();
        var template = _library.Load<SceneObject>(name + "_p.prefab");
        simulated.SetGeometry(ScenePhysics.GetGeometry(template));

        var (random, rays, same) = (new Random(7), 0, 0);
        while (rays < 4000)
        {
            var from = new Vector3((random.NextSingle() * 130) - 65, 60, (random.NextSingle() * 90) - 45);
            if (!drawn.Raycast(from, -Vector3.UnitY, 80, 1, false, out var ground)) continue;
            var (sine, cosine) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            from = ground.Point + new Vector3(0, 2 + (random.NextSingle() * 2), 0);
            var way = Vector3.Normalize(new Vector3(sine, (random.NextSingle() * 0.5f) - 0.3f, cosine));
            rays++;
            var isSeen = drawn.Raycast(from, way, 60, 1, false, out var seen);
            var isHit = simulated.Raycast(from, way, 60, LayerIds.HitScanMask, false, out var hit);
            if (isSeen == isHit && (!isSeen || MathF.Abs(seen.Distance - hit.Distance) < 0.05f)) same++;
        }

        // The rest meets trunks of trees and barriers, which are drawn apart.
        Assert.InRange(same, rays * 0.94f, rays);
    }

    /// <summary>Soil is painted from above: a steep face would draw it out into stripes.</summary>
    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void SteepFacesShowRock(string name)
    {
        var striped = 0f;
        foreach (var (part, mesh) in Builder.GetModel("arenas", name).Meshes)
        {
            if (part.Split('.')[0] is not ("Land" or "Plain")) continue;
            foreach (var corners in mesh.Triangles.Chunk(3))
            {
                var (a, b, c) = (mesh.Positions[corners[0]], mesh.Positions[corners[1]], mesh.Positions[corners[2]]);
                var face = Vector3.Cross(b - a, c - a);
                if (face.Y < face.Length() * 0.6f && corners.Average(corner => mesh.Normals[corner].Y) > 0.76f)
                    striped += face.Length() / 2;
            }
        }

        Assert.InRange(striped, 0, 10);
    }

    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void TheLineOfACaptureZoneLiesOnTheGround(string name)
    {
        var meshes = Builder.GetModel("arenas", name).Meshes;
        var land = new PhysicsWorld();
        land.SetGeometry(Geometry(builder =>
        {
            foreach (var (part, mesh) in meshes)
                if (part.Split('.')[0] is "Land" or "Plain") builder.AddMesh(mesh.Positions, mesh.Triangles, Matrix4x4.Identity, 0);
        }));
        foreach (var line in meshes.Where(mesh => mesh.Key.StartsWith("Lit.Zone", StringComparison.Ordinal)).Select(mesh => mesh.Value))
        {
            foreach (var corners in line.Triangles.Chunk(3))
            {
                var middle = corners.Aggregate(Vector3.Zero, (sum, corner) => sum + line.Positions[corner]) / 3;
                Assert.True(land.Raycast(middle + Vector3.UnitY, -Vector3.UnitY, 2, 1, false, out var ground), $"{middle}");
                Assert.InRange(middle.Y - ground.Point.Y, 0, 0.2f);
            }
        }
    }

    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void CreaturesOfEverySizeGetEverywhere(string name)
    {
        var template = _library.Load<SceneObject>(name + "_p.prefab");
        var (map, ways, path) = (template.GetComponent<Map>()!, MapNavigation.GetWorld(template), new NavigationPath());
        var goals = map.Towers.Select(tower => tower.Transform)
            .Concat(map.BotSimplePatrolPoints.Select(point => point.Transform))
            .Concat(map.BotSniperPatrolPoints.Select(point => point.Transform))
            .Concat(map.SpawnZones.SelectMany(zone => zone.SpawnPoints)).ToArray();

        foreach (var size in Enum.GetValues<TharnSize>())
        {
            var mask = NavigationAreas.GetMask(size);
            foreach (var start in map.SpawnZones.SelectMany(zone => zone.SpawnPoints))
            {
                foreach (var goal in goals)
                {
                    Assert.True(ways.SamplePosition(start.Position, 1.5f, mask, out var from), $"{size} can't stand on {start.Name}");
                    Assert.True(ways.SamplePosition(goal.Position, 6, mask, out var to), $"{size} can't stand near {goal.Name}");
                    ways.CalculatePath(from, to, mask, path);
                    Assert.True(path.Status == NavigationPathStatus.Complete, $"{size} from {start.Name} to {goal.Name}: {path.Status}");
                }
            }
        }

        // Whoever was thrown onto a rock finds down.
        var grid = template.GetComponent<NavigationSurface>()!.Grid!;
        Assert.True(ways.SamplePosition(goals[0].Position, 6, NavigationAreas.Large, out var tower));
        for (var cell = 0; cell < grid.CellCount; cell++)
        {
            if (grid.GetArea(cell) != NavigationAreas.Small) continue;
            ways.CalculatePath(grid.GetPosition(cell), tower, -1, path);
            Assert.True(path.Status == NavigationPathStatus.Complete, $"No way leads from {grid.GetPosition(cell)}");
        }
    }

    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void AnArenaHasAllThatAMatchAndItsViewAskFor(string name)
    {
        var template = _library.Load<SceneObject>(name + "_p.prefab");
        var (map, world) = (template.GetComponent<Map>()!, new PhysicsWorld());
        world.SetGeometry(ScenePhysics.GetGeometry(template));

        Assert.All<Array>(
            [map.Towers, map.Bushes, map.DamageZones, map.DestructibleObjects, map.BotSimplePatrolPoints, map.BotSniperPatrolPoints],
            Assert.NotEmpty);
        Assert.All(map.DestructibleObjects, barrier => Assert.Same(barrier, barrier.Geometry!.GetComponent<IGameplayObject>()));
        // The view takes every safe zone within 100 metres of the player's start for his own.
        Assert.True(Vectors.HorizontalDistanceSquared(map.SpawnZones[0].Transform.Position, map.SafeZones[1].Position) >= 100 * 100);
        // Bots come in first. Whoever is the last of five has them before him: from behind they would run through him.
        Assert.All(map.SpawnZones, home => Assert.All(
            home.SpawnPoints.Take(3), first => Assert.True(first.Position.Length() < home.SpawnPoints[4].Position.Length())));
        // Artillery finds something to aim at, and nobody who comes into the fight is put down on that.
        Assert.All(
            FindArrivals(template),
            place => Assert.True(world.Raycast(place.Position, -Vector3.UnitY, 20, 1 << LayerIds.ArtilleryAim, false, out _)));
    }

    /// <summary>At home and at towers: on the ground, not on a wall nor in water, not thrown out of a rock nor looking at one.</summary>
    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void WhoeverArrivesStaysWhereHeArrived(string name)
    {
        var content = new GameContent(_library);
        var creatures = content.Catalog.Tharns.Select(tharn => (tharn.Name, Shape: _library.Load<SceneObject>(
            content.TharnDb.GetLogic(tharn.TharnDbId)!.FormPrefabName).GetComponent<TharnBody>()!.Controller!.Shape)).ToArray();
        var (template, world) = (_library.Load<SceneObject>(name + "_p.prefab"), new PhysicsWorld());
        world.SetGeometry(ScenePhysics.GetGeometry(template));
        var water = Builder.GetModel("arenas", name).Meshes.GetValueOrDefault("Water.River")?.Max.Y ?? float.MinValue;

        var arrivals = FindArrivals(template);
        foreach (var place in arrivals)
        {
            // As a match puts creatures down.
            var (at, where) = (place.Position, $"{place.Position}");
            Assert.True(world.Raycast(at + (4 * Vector3.UnitY), -Vector3.UnitY, 40, LayerIds.AllMask, false, out var ground), where);
            Assert.True(MathF.Abs(ground.Point.Y - at.Y) < 0.5f, $"{where}: the ground is at {ground.Point.Y}");
            Assert.True(at.Y > water, $"{where} is in water");
            // Who stands there leaves the others of his team free.
            Assert.Single(arrivals, other => other.Name![..^1] == place.Name![..^1] && Vector3.Distance(other.Position, at) < 5);
            var (eyes, ahead) = (ground.Point + (1.5f * Vector3.UnitY), Vector3.Transform(Vector3.UnitZ, place.Rotation));
            Assert.False(world.Raycast(eyes, ahead, 5, LayerIds.HitScanMask, false, out var rock), $"{where} looks at {rock.Point}");
            foreach (var (creature, shape) in creatures)
            {
                var moved = world.Move(shape, LayerIds.WalkMask, ground.Point, default).Position - ground.Point;
                Assert.True(
                    MathF.Abs(moved.Y) < 0.5f && (moved with { Y = 0 }).Length() < 0.1f, $"{where}: {creature} is thrown by {moved}");
            }
        }
    }

    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void BothTeamsFindTheSameGround(string name)
    {
        var world = new PhysicsWorld();
        world.SetGeometry(ScenePhysics.GetGeometry(_library.Load<SceneObject>(name + "_p.prefab")));
        var (count, even) = (0, 0);
        for (var x = -60f; x <= 60; x += 3.1f)
        {
            for (var z = -40f; z <= 40; z += 3.1f, count++)
            {
                if (MathF.Abs(Height(x, z) - Height(-x, -z)) < 0.3f) even++;
            }
        }

        // At the edges of rocks a hand's breadth decides between their top and the ground.
        Assert.InRange(even, count * 0.99f, count);

        float Height(float x, float z) =>
            world.Raycast(new Vector3(x, 50, z), -Vector3.UnitY, 100, 1 << LayerIds.Geometry, false, out var hit) ? hit.Point.Y : -99;
    }

    /// <summary>Names without their numbers and letters tell the kind: Haunt3, TowerB.</summary>
    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void WhateverStandsInAnArenaStandsOppositeToo(string name)
    {
        var template = _library.Load<SceneObject>(name + "_p.prefab");
        // Three weak spots around the tower in the middle can't be opposite to each other.
        var middle = template.GetComponent<Map>()!.Towers.Select(tower => tower.Tower!.Transform).First(tower => IsOpposite(tower, tower));
        var things = template.GetComponentsInChildren<Transform>(true)
            .Where(thing => !(thing.Name!.StartsWith("WeakSpot", StringComparison.Ordinal) || thing.Name == "AimTarget")
                || Vectors.HorizontalDistanceSquared(thing.Position, middle.Position) > 9)
            .ToLookup(thing => thing.Name!.TrimEnd([.. "0123456789ABC"]));

        Assert.Empty(things.SelectMany(kind => kind.Where(thing => !kind.Any(other => IsOpposite(thing, other))))
            .Select(thing => $"{thing.Name} at {thing.Position}"));

        static bool IsOpposite(Transform thing, Transform other) =>
            Vector3.Distance(thing.Position, other.Position with { X = -other.Position.X, Z = -other.Position.Z }) < 0.05f;
    }

    [Theory]
    [MemberData(nameof(GrowthTests.Files), "arenas", MemberType = typeof(GrowthTests))]
    public void TheHalvesOfAnArenaMeetWithoutAHole(string name)
    {
        var land = _library.Load<Mesh>(name + "_land.mesh");
        var edges = new HashSet<(Vector3 From, Vector3 To)>();
        for (var corner = 0; corner < land.Triangles.Length; corner++)
            edges.Add((Place(corner), Place(corner % 3 == 2 ? corner - 2 : corner + 1)));

        // Only its outer border is open.
        var border = land.Max.Z - 2;
        Assert.DoesNotContain(
            edges, edge => !edges.Contains((edge.To, edge.From)) && MathF.Abs(edge.From.X) < 5 && MathF.Abs(edge.From.Z) < border);

        Vector3 Place(int corner)
        {
            var at = land.Positions[land.Triangles[corner]] * 100;
            return new Vector3(MathF.Round(at.X), MathF.Round(at.Y), MathF.Round(at.Z)) / 100;
        }
    }

    [Fact]
    public void EveryCreatureFitsThroughTheWaysOfItsSize()
    {
        var content = new GameContent(_library);
        foreach (var tharn in content.Catalog.Tharns)
        {
            var body = _library.Load<SceneObject>(content.TharnDb.GetLogic(tharn.TharnDbId)!.FormPrefabName).GetComponent<TharnBody>()!;
            var room = MapNavigation.Agents.First(agent => (agent.Area & NavigationAreas.GetMask(tharn.InitialBalance.Size)) != 0).Shape;

            var (radius, height) = (body.Controller!.Radius, body.Controller.Height);
            Assert.True(radius <= room.Radius + 0.06f, $"{tharn.Name} has a radius of {radius}, ways for its size one of {room.Radius}");
            Assert.True(height <= room.Height, $"{tharn.Name} is {height} high, ways for its size {room.Height}");
        }
    }

    private static Transform[] FindArrivals(SceneObject arena) =>
        [.. arena.GetComponentsInChildren<Transform>(true).Where(place => place.Name!.TrimEnd([.. "0123456789"]) is "Spawn" or "Arrival")];

    private static StaticGeometry Geometry(Action<StaticGeometryBuilder> fill)
    {
        var builder = new StaticGeometryBuilder();
        fill(builder);
        return builder.Build();
    }

    private static Matrix4x4 Place(in MeshCopy copy) =>
        Matrix4x4.CreateScale(copy.Size) * Matrix4x4.CreateRotationY(MathF.Atan2(copy.Sine,
            copy.Cosine)) * Matrix4x4.CreateTranslation(copy.At);
}
