using System.Numerics;
using Engine;
using Engine.Navigation;

namespace Workshop;

/// <summary>Makes the files of an arena: colliders, places and ways for the simulation, and the scene for whoever sees it.</summary>
internal static class ArenaBuild
{
    /// <summary>Stones below this size stop shots, but nobody trips over them.</summary>
    private const float Pebble = 0.75f;

    private const int SpawnPoints = 6;

    public static void MakePhysics(BuildJob job)
    {
        var ground = Ground(job);
        var place = new SolidPlace(new TemplatePart(job.Name));
        AddLand(job, ground, place);
        var map = new List<(string, object?)>();
        map.Add(("Towers", AddTowers(job, ground, place)));
        map.Add(("SpawnZones", AddStarts(ground, place)));
        map.Add(("SafeZones", Starts(ground).Select((start, team) => place.Root
            .Add(new TemplatePart($"SafeZone{team}", ground.Terrain.OnGround(start.At))).With("SafeZone", ("Radius", start.Radius + 3))).ToArray()));
        map.Add(("Bushes", AddBushes(ground, place)));
        map.Add(("DamageZones", AddSprings(ground, place)));
        map.Add(("DestructibleObjects", AddBarriers(job, ground, place)));
        map.Add(("BotSimplePatrolPoints", AddPoints("Haunt", ground.Plan.Haunts, ground, place)));
        map.Add(("BotSniperPatrolPoints", AddPoints("Lookout", ground.Plan.Lookouts, ground, place)));
        place.Root.With("Tharn.Sim.Physics.Objects.Map", [.. map]);

        if (job.Builder.Walkers is { Length: > 0 } walkers)
        {
            var grid = NavigationBaker.Bake(
                place.Build(), walkers, 1 << PhysicsLayers.Geometry, walkers[0].Shape.Radius,
                entrances: [.. Starts(ground).Select(start => ground.Terrain.OnGround(start.At))]);
            job.Write(job.Name + ".nav", stream => NavigationFile.Write(stream, grid));
            place.Root.With("NavigationSurface", ("Grid", job.Name + ".nav"));
        }

        job.Write(job.Name + "_p.prefab", place.Root);
    }

    public static void MakeLook(BuildJob job)
    {
        var ground = Ground(job);
        var model = ArenaGrower.Grow(ground);
        job.Write(job.Name + ".model", model);
        job.Write(job.Name + "_thicket.mesh", Plants.Thicket().ToMesh("Thicket"));
        job.Write(job.Name + "_minimap.png", MapPainter.Draw(model, ground.Plan.Half, 1024));
        job.Write(job.Name + "_view.png", View(job, ground, model));
        job.Write(job.Name + "_minimap.prefab", stream => WriteMinimap(stream, job.Name, ground.Plan.Half));
        job.Write(job.Name + ".scene", stream => TemplatePart.WriteScene(stream, Scene(job, ground), Sun(), Air()));
    }

    /// <summary>The simulation's own template, dressed: so that both agree on every place.</summary>
    private static TemplatePart Scene(BuildJob job, ArenaGround ground)
    {
        var (name, plan) = (job.Name, ground.Plan);
        var root = new TemplatePart(name) { Use = name + "_p.prefab" }.With("ModelInstance", ("Model", name + ".model"));
        for (var tower = 0; tower < plan.Towers.Length; tower++)
            root.Change($"Model{(char)('A' + tower)}", new TemplatePart("").With("ModelInstance", ("Model", "tower.model")));
        for (var index = 0; index < plan.Bushes.Length; index++)
        {
            var bush = new TemplatePart("");
            var leaves = bush.Add(new TemplatePart("Leaves") { Scale = new Vector3(plan.Bushes[index].Radius / Plants.ThicketRadius), Rotation = new Vector3(0, index * 77, 0) });
            leaves.With("MeshRenderer", ("Mesh", name + "_thicket.mesh"), ("SharedMaterials", new[] { "thicket.mat" }));
            root.Change($"Bush{index}", bush.With("Bush", ("_bushRenderers", new[] { leaves }), ("_transparentMaterial", "thicket_clear.mat")));
        }

        for (var index = 0; index < plan.Springs.Length; index++)
        {
            var spring = new TemplatePart("");
            var pool = spring.Add(new TemplatePart("Pool") { Scale = new Vector3(plan.Springs[index].Radius / 5) }).With("ModelInstance", ("Model", "spring.model"));
            root.Change($"Spring{index}", spring.With("DamageZone", ("Visual", pool)));
        }

        for (var index = 0; index < plan.Barriers.Length; index++)
        {
            var block = new TemplatePart("");
            block.Add(new TemplatePart("Pile", -BarrierBox(job).Middle)).With("ModelInstance", ("Model", "barrier.model"));
            root.Change($"Block{index}", block);
        }

        return root;
    }

    private static Texture View(BuildJob job, ArenaGround ground, Model model)
    {
        var start = Starts(ground).FirstOrDefault(new StartPlan(0, -ground.Plan.Rim.Radius * 0.8f, 0)).At;
        var from = ground.Terrain.OnGround(start * 0.97f, 17);
        var tower = AssemblyBuilder.Build(job.Describe<AssemblyPlan>("landmarks", "tower"));
        return MapPainter.DrawView(model, tower, job.Builder.Sky(), ground.Plan.Half, from, new Vector3(0, 5, 0));
    }

    /// <summary>The whole of a minimap stands for 500 metres.</summary>
    private static void WriteMinimap(Stream stream, string name, float half)
    {
        var (low, high) = (0.5 - Math.Round(half / 500, 4), 0.5 + Math.Round(half / 500, 4));
        stream.Write(System.Text.Encoding.UTF8.GetBytes(FormattableString.Invariant($$"""
            {
              "name": "{{name}} minimap",
              "rect": { "anchorMin": [{{low}}, {{low}}], "anchorMax": [{{high}}, {{high}}] },
              "components": [{ "type": "Image", "Sprite": "{{name}}_minimap.png", "BlocksInput": false }]
            }
            """)));
    }

    private static TemplatePart Sun() => new TemplatePart("Sun") { Rotation = Rotations.ToEuler(Rotations.Look(-Kiln.Sun)) }
        .With("Light", ("Color", "#FFB168"), ("Intensity", 3.05f), ("CastsShadows", true));

    private static TemplatePart Air() => new TemplatePart("Air")
        .With("Atmosphere", ("Sky", "sky.texture"))
        .With("SharedTextures", ("Source", "shared.model"));

    private static ArenaGround Ground(BuildJob job)
    {
        var plan = job.Describe<ArenaPlan>();
        return job.Builder.Share(job.Name, () => new ArenaGround(plan));
    }

    private static IEnumerable<StartPlan> Starts(ArenaGround ground) =>
        ground.Plan.Start is { } start ? [start, start with { X = -start.X, Z = -start.Z }] : [];

    private static void AddLand(BuildJob job, ArenaGround ground, SolidPlace place)
    {
        var land = LandmarkBuild.Bare(ground.Land.Points, ground.Land.Triangles);
        job.Write(job.Name + "_land.mesh", land);
        place.AddMesh(place.Root, "Land", job.Name + "_land.mesh", land, new MeshCopy(default, 1, 0, 1, 1, 0));

        // The land ends where the rivers leave it: nobody walks on.
        var (half, tall) = (ground.Plan.Half, ground.Plan.Rim.Height + 30);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            place.AddBox(place.Root, "Border", new Vector3(side * (half + 1), tall / 2 - 6, 0), new Vector3(4, tall, (2 * half) + 6)).With("InvisibleWall");
            place.AddBox(place.Root, "Border", new Vector3(0, tall / 2 - 6, side * (half + 1)), new Vector3((2 * half) + 6, tall, 4)).With("InvisibleWall");
        }

        foreach (var (kind, copies) in ground.Scenery.Copies)
        {
            var name = kind[(kind.IndexOf('.') + 1)..];
            if (kind.StartsWith("Stone.", StringComparison.Ordinal))
            {
                var file = $"{job.Name}_{name.ToLowerInvariant()}.mesh";
                var mesh = LandmarkBuild.Bare(ground.Scenery.Meshes[kind].Positions, ground.Scenery.Meshes[kind].Triangles);
                job.Write(file, mesh);
                foreach (var copy in copies) place.AddMesh(place.Root, name, file, mesh, copy, copy.Size < Pebble ? PhysicsLayers.Sight : PhysicsLayers.Geometry);
            }
            else if (kind.StartsWith("Tree.", StringComparison.Ordinal))
            {
                foreach (var copy in copies) place.AddPillar(place.Root, "Trunk", copy.At, 0.24f * copy.Size, 5 * copy.Size);
            }
        }
    }

    private static TemplatePart[] AddTowers(BuildJob job, ArenaGround ground, SolidPlace place)
    {
        var plan = job.Describe<AssemblyPlan>("landmarks", "tower");
        var (hull, crown) = LandmarkBuild.Split(plan);
        return [.. ground.Plan.Towers.Select((tower, index) =>
        {
            var at = ground.Terrain.OnGround(tower.At);
            var point = place.Root.Add(new TemplatePart($"Tower{(char)('A' + index)}", at));
            var zone = point.Add(new TemplatePart("Zone")).With("SphereOverlap", ("Radius", tower.Radius));
            // The rest hangs on the map itself: colliders are placed in the world.
            var model = place.Root.Add(new TemplatePart($"Model{(char)('A' + index)}", at));
            var copy = new MeshCopy(at, 1, 0, 1, 1, 0);
            var parts = new[]
            {
                place.AddMesh(place.Root, "Hull", "tower_hull.mesh", hull, copy).With("TowerBodyPart"),
                place.AddMesh(place.Root, "Crown", "tower_crown.mesh", crown, copy, PhysicsLayers.Default).With("TowerBodyPart"),
                // Fuses that react to touch look for the tower on this layer.
                place.Root.Add(new TemplatePart("Core", at)).With("CapsuleCollider", ("Center", new Vector3(0, 2.5f, 0)), ("Radius", 0.9f), ("Height", 5f)).With("TowerBodyPart"),
            };
            var weak = LandmarkBuild.WeakPlaces(plan).Select((spot, number) =>
            {
                var part = place.AddBox(place.Root, $"WeakSpot{number}", at + spot.At, spot.Size, spot.Yaw);
                var outside = part.Add(CreatureBuild.Target(new Vector3(0, 0, spot.Size.Z * 1.2f), 0.4f));
                return part.With("TowerWeakSpot", ("TargetingCollider", outside));
            }).ToArray();
            var target = model.Add(CreatureBuild.Target(new Vector3(0, 7, 0), 0.9f));
            model.With("Tower", ("TargetingCollider", target), ("BodyParts", parts), ("WeakSpots", weak));
            var starts = Starts(ground).ToArray();
            return point.With(
                "CaptureTower", ("Tag", ((char)('A' + index)).ToString()), ("Tower", model), ("Trigger", zone),
                ("_spawnPointsTeam1", Arrivals(0)), ("_spawnPointsTeam2", Arrivals(1)));

            TemplatePart[] Arrivals(int team)
            {
                if (team >= starts.Length) return [];
                var way = Vector2.Normalize(starts[team].At - tower.At);
                return [.. new[] { 0f, 0.6f, -0.6f }.Select((turn, number) =>
                {
                    var (sine, cosine) = MathF.SinCos(turn);
                    var side = new Vector2((way.X * cosine) - (way.Y * sine), (way.X * sine) + (way.Y * cosine));
                    return Standing($"Arrival{team}{number}", tower.At + (side * 11), tower.At, ground, place.Root);
                })];
            }
        })];
    }

    private static TemplatePart Standing(string name, Vector2 at, Vector2 facing, ArenaGround ground, TemplatePart parent)
    {
        var way = facing - at;
        return parent.Add(new TemplatePart(name, ground.Terrain.OnGround(at, 0.1f)) { Rotation = new Vector3(0, MathF.Atan2(way.X, way.Y) * 180 / MathF.PI, 0) });
    }

    private static TemplatePart[] AddStarts(ArenaGround ground, SolidPlace place) => [.. Starts(ground).Select((start, team) =>
    {
        var zone = place.Root.Add(new TemplatePart($"Start{team}", ground.Terrain.OnGround(start.At)));
        var heal = zone.Add(new TemplatePart("Heal")).With("SphereOverlap", ("Radius", start.Radius));
        // Two rows that look at the middle.
        var ahead = -Vector2.Normalize(start.At);
        var side = new Vector2(-ahead.Y, ahead.X);
        var points = Enumerable.Range(0, SpawnPoints).Select(index =>
        {
            var at = start.At + (side * ((index % 3) - 1) * 7.5f) + (ahead * ((index / 3 * 7) - 3.5f));
            return Standing($"Spawn{team}{index}", at, at + ahead, ground, place.Root);
        }).ToArray();
        return zone.With("SpawnZone", ("HealTrigger", heal), ("SpawnPoints", points));
    })];

    private static TemplatePart[] AddBushes(ArenaGround ground, SolidPlace place) => [.. ground.Plan.Bushes.Select((bush, index) =>
    {
        var part = place.Root.Add(new TemplatePart($"Bush{index}", ground.Terrain.OnGround(new Vector2(bush.X, bush.Z))));
        return part.With("Bush", ("Size", (int)bush.Size), ("EffectTrigger", part.Add(new TemplatePart("Inside").With("SphereOverlap", ("Radius", bush.Radius)))));
    })];

    /// <summary>First it boils at the surface, then it sinks into the ground.</summary>
    private static TemplatePart[] AddSprings(ArenaGround ground, SolidPlace place) => [.. ground.Plan.Springs.Select((spring, index) =>
    {
        var part = place.Root.Add(new TemplatePart($"Spring{index}", ground.Terrain.OnGround(spring.At)));
        var depth = -spring.Radius - 3;
        return part.With(
            "DamageZone", ("EffectTrigger", part.Add(new TemplatePart("Heat").With("SphereOverlap", ("Radius", spring.Radius)))),
            ("FirstStateHeight", 0f), ("SecondStateHeight", depth), ("FirstStateDuration", 12f), ("SecondStateDuration", 18f), ("Duration", 3f),
            ("EffectsInterval", 1f));
    })];

    private static TemplatePart[] AddBarriers(BuildJob job, ArenaGround ground, SolidPlace place)
    {
        if (ground.Plan.Barriers.Length == 0) return [];
        var (middle, size) = BarrierBox(job);
        return [.. ground.Plan.Barriers.Select((barrier, index) =>
        {
            var at = ground.Terrain.OnGround(new Vector2(barrier.X, barrier.Z));
            var part = place.Root.Add(new TemplatePart($"Barrier{index}", at));
            var block = place.AddBox(place.Root, $"Block{index}", at + middle, size, barrier.Turn);
            return part.With(
                "DestructibleObject", ("Geometry", block), ("EffectTrigger", part.Add(new TemplatePart("Touch").With("SphereOverlap", ("Radius", size.X / 2)))),
                ("MaxHp", 2500f), ("Size", 2), ("RestoreTime", 25f));
        })];
    }

    private static (Vector3 Middle, Vector3 Size) BarrierBox(BuildJob job)
    {
        var body = AssemblyBuilder.Build(job.Describe<AssemblyPlan>("landmarks", "barrier")).Meshes["Body0"];
        return ((body.Min + body.Max) / 2, body.Max - body.Min);
    }

    private static TemplatePart[] AddPoints(string name, SpotPlan[] spots, ArenaGround ground, SolidPlace place) => [.. spots.Select((spot, index) =>
        place.Root.Add(new TemplatePart($"{name}{index}", ground.Terrain.OnGround(spot.At))).With("BotPatrolPoint", ("PatrolRadius", spot.Radius)))];
}
