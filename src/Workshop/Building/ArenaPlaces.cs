using Engine;
using Engine.Navigation;
using Engine.Physics;

namespace Workshop;

/// <summary>Writes everything of an arena that the rules know into its template: solid things, places, and the ways between them.</summary>
internal sealed class ArenaPlaces(BuildJob job, ArenaGround ground)
{
    /// <summary>Stones below this size stop shots, but nobody trips over them.</summary>
    private const float Pebble = 0.75f;

    private const int SpawnPoints = 6;

    /// <summary>Nearer to somebody else a match puts nobody down.</summary>
    private const float Apart = 5;

    private readonly SolidPlace _place = new(new TemplatePart(job.Name));

    /// <summary>Land and scenery, on which everybody comes into the fight.</summary>
    private readonly PhysicsWorld _solid = new();

    private ArenaPlan Plan => ground.Plan;

    private TemplatePart Root => _place.Root;

    public void Write()
    {
        AddLand();
        AddScenery();
        _solid.SetGeometry(_place.Build());
        Root.With(
            "Tharn.Sim.Physics.Objects.Map",
            ("ArtilleryCameraHeight", 46f),
            ("Towers", Plan.Towers.Select(AddTower).ToArray()),
            ("SpawnZones", ground.Starts.Select(AddStart).ToArray()),
            ("SafeZones", ground.Starts.Select(AddSafeZone).ToArray()),
            ("Bushes", Plan.Bushes.Select(AddBush).ToArray()),
            ("DamageZones", Plan.Springs.Select(AddSpring).ToArray()),
            ("DestructibleObjects", Plan.Barriers.Select(AddBarrier).ToArray()),
            ("BotSimplePatrolPoints", Plan.Haunts.Select((spot, index) => AddPoint($"Haunt{index}", spot)).ToArray()),
            ("BotSniperPatrolPoints", Plan.Lookouts.Select((spot, index) => AddPoint($"Lookout{index}", spot)).ToArray()));
        BakeWays();
        job.Write(job.Name + "_p.prefab", Root);
    }

    public static (Vector3 Middle, Vector3 Size) BarrierBox(BuildJob job)
    {
        var body = AssemblyBuilder.Build(job.Describe<AssemblyPlan>("landmarks", "barrier")).Meshes["Body0"];
        return ((body.Min + body.Max) / 2, body.Max - body.Min);
    }

    private static TemplatePart Area(string name, float radius) => new TemplatePart(name).With("SphereOverlap", ("Radius", radius));

    private Vector3 OnGround(float x, float z) => ground.Terrain.OnGround(new Vector2(x, z));

    private void AddLand()
    {
        var land = LandmarkBuild.Bare(ground.Land.Points, ground.Land.Triangles);
        job.Write(job.Name + "_land.mesh", land);
        _place.AddMesh(Root, "Land", job.Name + "_land.mesh", land, new MeshCopy(default, 1, 0, 1, 1, 0), blocksCamera: true);

        // Below every place where somebody may come into the fight, who would be put down on it.
        var lowest = Plan.Plateaus.Select(plateau => plateau.Height).Append(0).Min() - 1;
        var inside = ground.Terrain.Stretch(new Vector2(Plan.Rim.Radius * 2));
        _place.AddBox(
            Root, "ArtilleryAim", new Vector3(0, lowest - 0.5f, 0), new Vector3(inside.X, 1, inside.Y), layer: PhysicsLayers.ArtilleryAim);

        // The land ends where the rivers leave it: nobody walks on.
        var (edge, middle, tall) = (Plan.Half + 1, Plan.Rim.Height / 2, Plan.Rim.Height + 30);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            _place.AddBox(Root, "Border", new Vector3(side * edge, middle, 0), new Vector3(4, tall, 2 * edge), blocksCamera: true)
                .With("InvisibleWall");
            _place.AddBox(Root, "Border", new Vector3(0, middle, side * edge), new Vector3(2 * edge, tall, 4), blocksCamera: true)
                .With("InvisibleWall");
        }
    }

    private void AddScenery()
    {
        foreach (var (kind, copies) in ground.Scenery.Copies)
        {
            if (kind[..kind.IndexOf('.')] is "Tree" or "Palm")
            {
                foreach (var copy in copies) _place.AddPillar(Root, "Trunk", copy.At, 0.24f * copy.Size, 5 * copy.Size);
            }

            if (!kind.StartsWith("Stone.", StringComparison.Ordinal)) continue;
            AddThings(
                kind["Stone.".Length..], ground.Scenery.Meshes[kind], copies, PhysicsLayers.Geometry,
                blocksCamera: ground.Scenery.Numbers[kind].Y > 0);
            if (ground.Scenery.Meshes.TryGetValue(Ruins.HullOf(kind), out var hull))
                AddThings(Ruins.HullOf(kind), hull, copies, PhysicsLayers.Gap);
        }
    }

    private void AddThings(string name, Mesh shape, MeshCopy[] copies, int layer, bool blocksCamera = false)
    {
        var file = $"{job.Name}_{name.ToLowerInvariant()}.mesh";
        var mesh = LandmarkBuild.Bare(shape.Positions, shape.Triangles);
        job.Write(file, mesh);
        foreach (var copy in copies)
            _place.AddMesh(Root, name, file, mesh, copy, copy.Size < Pebble ? PhysicsLayers.Sight : layer, blocksCamera);
    }

    private TemplatePart AddTower(TowerPlan tower, int index)
    {
        var (letter, at) = ((char)('A' + index), OnGround(tower.X, tower.Z));
        var point = Root.Add(new TemplatePart($"Tower{letter}", at));
        var zone = point.Add(Area("Zone", tower.Radius));
        return point.With(
            "CaptureTower", ("Tag", letter.ToString()), ("Tower", AddTowerModel(letter, at, tower.Turn)), ("Trigger", zone),
            ("_spawnPointsTeam1", AddArrivals(tower, 0)), ("_spawnPointsTeam2", AddArrivals(tower, 1)));
    }

    private TemplatePart AddTowerModel(char letter, Vector3 at, float turn)
    {
        var plan = job.Describe<AssemblyPlan>("landmarks", "tower");
        var (hull, crown) = LandmarkBuild.Split(plan);
        var (sine, cosine) = MathF.SinCos(turn * MathF.PI / 180);
        var copy = new MeshCopy(at, 1, sine, cosine, 1, 0);
        TemplatePart[] parts =
        [
            _place.AddMesh(Root, "Hull", "tower_hull.mesh", hull, copy).With("TowerBodyPart"),
            _place.AddMesh(Root, "Crown", "tower_crown.mesh", crown, copy, PhysicsLayers.Default).With("TowerBodyPart"),
            // Fuses that react to touch look for the tower on this layer.
            Root.Add(new TemplatePart("Core", at + new Vector3(0, 2.5f, 0)))
                .With("CapsuleCollider", ("Radius", 0.9f), ("Height", 5f)).With("TowerBodyPart"),
        ];
        var weakSpots = LandmarkBuild.WeakPlaces(plan).Select((spot, number) =>
        {
            var box = _place.AddBox(
                Root, $"WeakSpot{number}", at + Vector3.Transform(spot.At, Rotations.Yaw(turn)), spot.Size, spot.Yaw + turn);
            var outside = box.Add(CreatureBuild.Target(new Vector3(0, 0, spot.Size.Z * 1.2f), 0.4f));
            return box.With("TowerWeakSpot", ("TargetingCollider", outside));
        }).ToArray();
        var model = Root.Add(new TemplatePart($"Model{letter}", at) { Rotation = new Vector3(0, turn, 0) });
        var target = model.Add(CreatureBuild.Target(new Vector3(0, 7, 0), 0.9f));
        return model.With("Tower", ("TargetingCollider", target), ("BodyParts", parts), ("WeakSpots", weakSpots));
    }

    /// <summary>On the side from which the team comes.</summary>
    private TemplatePart[] AddArrivals(TowerPlan tower, int team)
    {
        if (team >= ground.Starts.Length) return [];
        var (way, places) = (Vector2.Normalize(ground.Starts[team].At - tower.At) * 11, new List<Vector2>());
        foreach (var turn in (ReadOnlySpan<float>)[0, 0.6f, -0.6f])
            places.Add(FindRoom(tower.At, Vector2.Transform(way, Matrix3x2.CreateRotation(turn)), places));
        return [.. places.Select((at, number) => AddStand($"Arrival{team}{number}", at, tower.At))];
    }

    /// <summary>
    /// The place nearest to the end of the way where the largest creature stands free: a wall would throw it aside, or carry it.
    /// </summary>
    /// <param name="others">Of the same team.</param>
    private Vector2 FindRoom(Vector2 from, Vector2 way, List<Vector2> others)
    {
        const int turns = 12, rings = 10;
        // Each ring begins along the way: so opposite towers find opposite places.
        var outward = Vector2.Normalize(way) / 2;
        return Enumerable.Range(0, turns * rings)
            .Select(step =>
                from + way + Vector2.Transform(outward * (step / turns), Matrix3x2.CreateRotation(step % turns * MathF.Tau / turns)))
            .FirstOrDefault(at => HasRoom(at, others), from + way);
    }

    private bool HasRoom(Vector2 at, List<Vector2> others) =>
        job.Builder.Walkers is not [.., { Shape: var largest }]
        || (others.TrueForAll(other => Vector2.Distance(other, at) >= Apart)
            && _solid.Raycast(OnGround(at.X, at.Y) + Vector3.UnitY, -Vector3.UnitY, 2, PhysicsLayers.WalkMask, false, out var floor)
            && _solid.Fits(largest, PhysicsLayers.WalkMask, floor.Point, 0, largest.StepHeight / 2));

    private TemplatePart AddStand(string name, Vector2 at, Vector2 facing)
    {
        var yaw = MathF.Atan2(facing.X - at.X, facing.Y - at.Y) * 180 / MathF.PI;
        return Root.Add(new TemplatePart(name, ground.Terrain.OnGround(at, 0.1f)) { Rotation = new Vector3(0, yaw, 0) });
    }

    /// <summary>
    /// Two rows that look at the middle, the front one first: bots choose at once, and would run through a player who stands before them.
    /// Farther back, rising land would press his camera onto him.
    /// </summary>
    private TemplatePart AddStart(StartPlan start, int team)
    {
        var zone = Root.Add(new TemplatePart($"Start{team}", OnGround(start.X, start.Z)));
        var ahead = -Vector2.Normalize(start.At);
        var side = new Vector2(-ahead.Y, ahead.X);
        var points = Enumerable.Range(0, SpawnPoints).Select(index =>
        {
            var at = start.At + (side * ((index % 3) - 1) * 7.5f) + (ahead * (6 - (index / 3 * 7)));
            return AddStand($"Spawn{team}{index}", at, at + ahead);
        }).ToArray();
        return zone.With("SpawnZone", ("HealTrigger", zone.Add(Area("Heal", start.Radius))), ("SpawnPoints", points));
    }

    private TemplatePart AddSafeZone(StartPlan start, int team) =>
        Root.Add(new TemplatePart($"SafeZone{team}", OnGround(start.X, start.Z))).With("SafeZone", ("Radius", start.Radius + 3));

    private TemplatePart AddBush(BushPlan plan, int index)
    {
        var bush = Root.Add(new TemplatePart($"Bush{index}", OnGround(plan.At.X, plan.At.Y)));
        return bush.With("Bush", ("Size", (int)plan.Hides), ("EffectTrigger", bush.Add(Area("Inside", plan.Radius))));
    }

    /// <summary>First it boils at the surface, then it sinks into the ground, by a tenth of a metre in a tick.</summary>
    private TemplatePart AddSpring(SpotPlan plan, int index)
    {
        var depth = plan.Radius + 3;
        var spring = Root.Add(new TemplatePart($"Spring{index}", OnGround(plan.X, plan.Z)));
        return spring.With(
            "DamageZone", ("EffectTrigger", spring.Add(Area("Heat", plan.Radius))), ("Duration", depth / 2), ("EffectsInterval", 1f),
            ("FirstStateHeight", 0f), ("FirstStateDuration", 12f), ("SecondStateHeight", -depth), ("SecondStateDuration", 18f));
    }

    private TemplatePart AddBarrier(BarrierPlan plan, int index)
    {
        var ((middle, size), at) = (BarrierBox(job), OnGround(plan.X, plan.Z));
        // One object for both: a shot harms only what lies beside the collider that it hits.
        var barrier = _place.AddBox(Root, $"Barrier{index}", at + Vector3.Transform(middle, Rotations.Yaw(plan.Turn)), size, plan.Turn);
        return barrier.With(
            "DestructibleObject", ("Geometry", barrier), ("EffectTrigger", barrier.Add(Area("Touch", size.X / 2))),
            ("MaxHp", 2500f), ("Size", 2), ("RestoreTime", 25f));
    }

    private TemplatePart AddPoint(string name, SpotPlan spot) =>
        Root.Add(new TemplatePart(name, OnGround(spot.X, spot.Z))).With("BotPatrolPoint", ("PatrolRadius", spot.Radius));

    private void BakeWays()
    {
        if (job.Builder.Walkers is not { Length: > 0 } walkers) return;
        var entrances = ground.Starts.Select(start => OnGround(start.X, start.Z)).ToArray();
        var ways = NavigationBaker.Bake(
            _place.Build(), walkers, PhysicsLayers.WalkMask, walkers[0].Shape.Radius, entrances: entrances);
        job.Write(job.Name + ".nav", stream => NavigationFile.Write(stream, ways));
        Root.With("NavigationSurface", ("Grid", job.Name + ".nav"));
    }
}
