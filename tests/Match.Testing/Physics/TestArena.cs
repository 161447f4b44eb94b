using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Match.Testing;

/// <summary>
/// A small arena with its creatures and weapons, built in code: what a match needs when no content is at hand. The two halves
/// mirror each other; the first team starts at negative z. Set the properties before the first world asks for a template.
/// </summary>
/// <remarks>
/// On the ground between the spawns: tower A in the middle, a platform with ramps at x = -30, a low and a high block on either
/// side, a bush at x = 25 and one at x = -50. Creatures by id: 1 medium, 2 small, 3 large, 4 giant; every other id is medium.
/// </remarks>
public sealed class TestArena : ITharnPrefabProvider
{
    public const int MapId = 1;

    /// <summary>From the middle to the border walls.</summary>
    public const float HalfSize = 80f;

    private readonly Dictionary<int, SceneObject> _tharns = [];
    private readonly Dictionary<int, SceneObject> _frames = [];
    private SceneObject? _map;
    private SceneObject? _summon;

    public int TharnWeakSpots { get; init; }

    public int TowerWeakSpots { get; init; } = 2;

    /// <summary>Places for each team to start at, 6 units apart.</summary>
    public int SpawnPoints { get; init; } = 6;

    /// <summary>A zone of radius 8 at x = 50 that rises by 2 within 5 seconds.</summary>
    public bool HasDamageZone { get; init; }

    /// <summary>A block at x = 40 that stands in the way until it breaks.</summary>
    public bool HasDestructible { get; init; }

    /// <summary>A thick roof at x = 40, right over the back of a medium creature.</summary>
    public bool HasRoof { get; init; }

    /// <summary>A safe zone of radius 20 around each spawn.</summary>
    public bool HasSafeZones { get; init; }

    public void InitResources()
    {
    }

    public void ReleaseResources()
    {
    }

    public SceneObject GetMapPrefab(int mapId)
    {
        lock (_tharns)
        {
            return _map ??= BuildMap();
        }
    }

    public SceneObject GetTharnPrefab(int tharnId) => Get(_tharns, tharnId, BuildTharn);

    public SceneObject GetFramePrefab(int tharnDbId) => Get(_frames, tharnDbId, BuildFrame);

    public SceneObject GetSummonPrefab(int summonType)
    {
        lock (_tharns)
        {
            return _summon ??= BuildSummon();
        }
    }

    public Task<SceneObject> GetTharnPrefabAsync(int tharnId) => Task.FromResult(GetTharnPrefab(tharnId));

    public Task<SceneObject> GetFramePrefabAsync(int tharnDbId) => Task.FromResult(GetFramePrefab(tharnDbId));

    public Task<SceneObject> GetSummonPrefabAsync(int summonType) => Task.FromResult(GetSummonPrefab(summonType));

    /// <summary>Radius and height of a creature's body.</summary>
    public static (float Radius, float Height) GetMeasures(int tharnId) => tharnId switch
    {
        2 => (0.8f, 2.4f),
        3 => (1.8f, 5.5f),
        4 => (2.5f, 7f),
        _ => (1.2f, 3.5f),
    };

    /// <summary>Matches on several threads may ask the same arena.</summary>
    private SceneObject Get(Dictionary<int, SceneObject> known, int id, Func<int, SceneObject> build)
    {
        lock (_tharns)
        {
            if (!known.TryGetValue(id, out var template)) known.Add(id, template = build(id));

            return template;
        }
    }

    private static SceneObject Child(SceneObject parent, string name, Vector3 position, int layer = LayerIds.Default, float yaw = 0f)
    {
        var child = new SceneObject(name, parent.Transform) { Layer = layer };
        child.Transform.LocalPosition = position;
        child.Transform.LocalRotation = Rotations.Yaw(yaw);
        return child;
    }

    private static SceneObject Block(SceneObject parent, string name, Vector3 position, Vector3 size, int layer = LayerIds.Geometry)
    {
        var block = Child(parent, name, position, layer);
        var collider = block.AddComponent<BoxCollider>();
        (collider.Size, collider.SecondLayer) = (size, LayerIds.CameraBlock);
        return block;
    }

    private static TargetBehaviour Target(SceneObject parent, Vector3 position, float radius)
    {
        var target = Child(parent, "AimTarget", position, LayerIds.Targeting);
        var collider = target.AddComponent<SphereCollider>();
        collider.Radius = radius;
        collider.IsTrigger = true;
        return target.AddComponent<TargetBehaviour>();
    }

    private static SphereOverlap Area(SceneObject parent, float radius)
    {
        var area = Child(parent, "Trigger", Vector3.Zero).AddComponent<SphereOverlap>();
        area.Radius = radius;
        return area;
    }

    private SceneObject BuildTharn(int id)
    {
        var (radius, height) = GetMeasures(id);
        var middle = new Vector3(0f, height / 2f, 0f);
        var root = SceneObject.CreateTemplate("TestTharn" + id);
        root.Layer = LayerIds.Tharn;
        var main = root.AddComponent<CapsuleCollider>();
        (main.Center, main.Radius, main.Height) = (middle, radius, height);

        var walker = Child(root, "Controller", Vector3.Zero, LayerIds.Movement).AddComponent<CharacterController>();
        (walker.Center, walker.Radius, walker.Height, walker.StepOffset) = (middle, radius, height, 0.5f);

        var part = Child(root, "Hull", middle);
        var hull = part.AddComponent<CapsuleCollider>();
        (hull.Radius, hull.Height) = (radius * 0.9f, height * 0.98f);
        var bodyPart = part.AddComponent<TharnBodyPart>();

        var body = root.AddComponent<TharnBody>();
        (body.MainCollider, body.Controller, body.Height) = (main, walker, height);
        body.Center = Child(root, "Center", middle).Transform;
        body.TargetingCollider = Target(root, middle, radius);
        body.BodyParts = [bodyPart];
        body.WeakSpots = new TharnWeakSpot[TharnWeakSpots];
        for (var i = 0; i < TharnWeakSpots; i++)
        {
            // One above the other on the creature's back.
            var place = Child(root, "WeakSpot" + i, new Vector3(0f, height * (i + 1) / (TharnWeakSpots + 1), -radius * 0.9f));
            var volume = place.AddComponent<SphereCollider>();
            (volume.Radius, volume.IsTrigger) = (radius * 0.4f, true);
            var weakSpot = place.AddComponent<TharnWeakSpot>();
            (weakSpot.TriggerVolume, weakSpot.Orientation) = (volume, -Vector3.UnitZ);
            weakSpot.Target = Target(place, new Vector3(0f, 0f, -0.5f), 0.5f);
            body.WeakSpots[i] = weakSpot;
        }

        bodyPart.RelatedWeakSpots = [.. body.WeakSpots];
        for (var i = 0; i < 3; i++)
            body.GunBones[i] = Child(root, "GunBone" + i, new Vector3((i + 1) / 2 * (i % 2 * 2 - 1) * radius, height * 0.8f, 0f)).Transform;

        return root;
    }

    private static SceneObject BuildFrame(int id)
    {
        var root = SceneObject.CreateTemplate("TestFrame" + id);
        var lever = Child(root, "Lever", Vector3.Zero);
        var weapon = Child(lever, "Weapon", new Vector3(0f, 0.3f, 0f));
        var frame = root.AddComponent<MountPointScript>();
        frame.WeaponMountPoints = [new MountPointSettings { Lever = lever.Transform, WeaponRoot = weapon.Transform }];
        return root;
    }

    private static SceneObject BuildSummon()
    {
        var root = SceneObject.CreateTemplate("TestShield");
        root.Layer = LayerIds.ShieldWall;
        var ball = root.AddComponent<SphereCollider>();
        ball.Radius = 4f;
        var shield = root.AddComponent<ShieldSummonBody>();
        (shield.Collider, shield.IgnoreRaycast, shield.DeathDuration) = (ball, true, 1f);
        shield.CenterPoint = Child(root, "Center", Vector3.Zero).Transform;
        shield.TargetCollider = Target(root, Vector3.Zero, 1f);
        return root;
    }

    private SceneObject BuildMap()
    {
        var root = SceneObject.CreateTemplate("TestArena");
        var map = root.AddComponent<Map>();
        Block(root, "Ground", new Vector3(0f, -1f, 0f), new Vector3(2f * HalfSize + 8f, 2f, 2f * HalfSize + 8f));
        Child(root, "ArtilleryAim", new Vector3(0f, -1f, 0f), LayerIds.ArtilleryAim).AddComponent<BoxCollider>().Size =
            new Vector3(2f * HalfSize, 1f, 2f * HalfSize);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Block(root, "WallX", new Vector3(side * (HalfSize + 2f), 5f, 0f), new Vector3(4f, 10f, 2f * HalfSize + 8f));
            Block(root, "WallZ", new Vector3(0f, 5f, side * (HalfSize + 2f)), new Vector3(2f * HalfSize + 8f, 10f, 4f));
            Block(root, "HighCover", new Vector3(15f, 3f, side * 25f), new Vector3(10f, 6f, 3f));
            Block(root, "LowCover", new Vector3(-12f, 0.75f, side * 30f), new Vector3(8f, 1.5f, 2f));
            Ramp(root, side);
        }

        Block(root, "Platform", new Vector3(-30f, 1.5f, 0f), new Vector3(10f, 3f, 10f));
        map.Towers = [BuildTower(root)];
        map.SpawnZones = [BuildSpawnZone(root, -1), BuildSpawnZone(root, 1)];
        map.Bushes = [BuildBush(root, new Vector3(25f, 0f, 0f), 3), BuildBush(root, new Vector3(-50f, 0f, 0f), 1)];
        map.BotSimplePatrolPoints = [PatrolPoint(root, 45f, -20f), PatrolPoint(root, 45f, 20f), PatrolPoint(root, -45f, 0f)];
        map.BotSniperPatrolPoints = [PatrolPoint(root, 60f, -50f), PatrolPoint(root, 60f, 50f)];
        map.DamageZones = HasDamageZone ? [BuildDamageZone(root)] : [];
        map.DestructibleObjects = HasDestructible ? [BuildDestructible(root)] : [];
        if (HasRoof) Block(root, "Roof", new Vector3(40f, 6f, 0f), new Vector3(8f, 6f, 8f));
        map.SafeZones = HasSafeZones ? [BuildSafeZone(root, -1), BuildSafeZone(root, 1)] : [];
        return root;
    }

    /// <summary>Leads along z onto the platform, which is 3 high, over a length of 9.</summary>
    private static void Ramp(SceneObject root, int side)
    {
        var length = MathF.Sqrt(9f * 9f + 3f * 3f);
        var tilt = Rotations.Pitch(side * MathF.Atan2(3f, 9f) * Vectors.DegreesPerRadian);
        var up = Vector3.Transform(Vector3.UnitY, tilt);
        var ramp = Block(root, "Ramp", new Vector3(-30f, 1.5f, side * 9.5f) - up, new Vector3(10f, 2f, length));
        ramp.Transform.LocalRotation = tilt;
    }

    private CaptureTower BuildTower(SceneObject root)
    {
        var point = Child(root, "TowerA", Vector3.Zero);
        var tower = point.AddComponent<CaptureTower>();
        tower.Tag = 'A';
        tower.Trigger = Area(point, 12f);
        tower.SetSpawnPoints(
            [Child(point, "Spawn1", new Vector3(0f, 0f, -14f)).Transform],
            [Child(point, "Spawn2", new Vector3(0f, 0f, 14f), yaw: 180f).Transform]);

        var model = Child(point, "Tower", new Vector3(0f, 4f, 0f));
        tower.Tower = model.AddComponent<Tower>();
        // Aiming looks for the tower among the geometry, fuses that react to touch look on the default layer.
        var hull = Block(model, "Hull", Vector3.Zero, new Vector3(4f, 8f, 4f)).AddComponent<TowerBodyPart>();
        var core = Block(model, "Core", Vector3.Zero, new Vector3(3.9f, 7.9f, 3.9f), LayerIds.Default).AddComponent<TowerBodyPart>();
        tower.Tower.BodyParts = [hull, core];
        tower.Tower.TargetingCollider = Target(model, new Vector3(0f, 5f, 0f), 0.9f);
        tower.Tower.WeakSpots = new TowerWeakSpot[TowerWeakSpots];
        for (var i = 0; i < TowerWeakSpots; i++)
        {
            // Around the tower, sticking out of its sides.
            var (sine, cosine) = MathF.SinCos(MathF.Tau * i / TowerWeakSpots);
            var outwards = new Vector3(cosine, 0f, sine);
            var spot = Block(model, "WeakSpot" + i, outwards * 2.5f + new Vector3(0f, 1f, 0f), Vector3.One).AddComponent<TowerWeakSpot>();
            spot.TargetingCollider = Target(spot.SceneObject, outwards * 1.2f, 0.4f);
            tower.Tower.WeakSpots[i] = spot;
        }

        return tower;
    }

    private SpawnZone BuildSpawnZone(SceneObject root, int side)
    {
        var place = Child(root, "SpawnZone", new Vector3(0f, 0f, side * 65f), yaw: side > 0 ? 180f : 0f);
        var zone = place.AddComponent<SpawnZone>();
        zone.HealTrigger = Area(place, 20f);
        zone.SpawnPoints = new Transform[SpawnPoints];
        for (var i = 0; i < SpawnPoints; i++)
            zone.SpawnPoints[i] = Child(place, "SpawnPoint" + i, new Vector3((i - (SpawnPoints - 1) / 2f) * 6f, 0f, 0f)).Transform;

        return zone;
    }

    private static Bush BuildBush(SceneObject root, Vector3 position, int size)
    {
        var place = Child(root, "Bush", position);
        var bush = place.AddComponent<Bush>();
        (bush.Size, bush.EffectTrigger) = (size, Area(place, 4f));
        return bush;
    }

    private static BotPatrolPoint PatrolPoint(SceneObject root, float x, float z) =>
        Child(root, "PatrolPoint", new Vector3(x, 0f, z)).AddComponent<BotPatrolPoint>();

    private static DamageZone BuildDamageZone(SceneObject root)
    {
        var place = Child(root, "DamageZone", new Vector3(50f, 0f, 0f));
        var zone = place.AddComponent<DamageZone>();
        zone.EffectTrigger = Area(place, 8f);
        (zone.Duration, zone.EffectsInterval) = (5f, 1f);
        (zone.FirstStateDuration, zone.SecondStateDuration) = (10f, 10f);
        (zone.FirstStateHeight, zone.SecondStateHeight) = (0f, 2f);
        return zone;
    }

    private static DestructibleObject BuildDestructible(SceneObject root)
    {
        var place = Child(root, "Destructible", new Vector3(40f, 0f, 0f));
        var target = place.AddComponent<DestructibleObject>();
        var block = Block(place, "Block", new Vector3(0f, 1.5f, 0f), new Vector3(3f));
        target.Geometry = block.GetComponent<BoxCollider>();
        target.EffectTrigger = Area(place, 4f);
        (target.MaxHp, target.RestoreTime, target.Size) = (500f, 10f, 1);
        return target;
    }

    private static SafeZone BuildSafeZone(SceneObject root, int side)
    {
        var zone = Child(root, "SafeZone", new Vector3(0f, 0f, side * 65f)).AddComponent<SafeZone>();
        zone.Radius = 20f;
        return zone;
    }
}
