using System.Numerics;
using Tharn.Sim.Physics;

namespace Match.Testing;

public sealed class MockMap : IMap
{
    public List<MockSpawnZone> SpawnZones { get; } = [];

    public List<MockTower> Towers { get; } = [];

    public List<MockBush> Bushes { get; } = [];

    public List<MockDamageZone> DamageZones { get; } = [];

    public List<MockDestructible> DestructibleObjects { get; } = [];

    public float ArtilleryCameraHeight { get; set; } = 90f;

    IReadOnlyList<ICaptureTower> IMap.Towers => Towers;

    IReadOnlyList<ISpawnZone> IMap.SpawnZones => SpawnZones;

    IReadOnlyList<IBush> IMap.Bushes => Bushes;

    IReadOnlyList<IDamageZone> IMap.DamageZones => DamageZones;

    IReadOnlyList<IDestructibleObject> IMap.DestructibleObjects => DestructibleObjects;

    IReadOnlyList<ISafeZone> IMap.SafeZones => [];

    IReadOnlyList<IBotPatrolPoint> IMap.SimplePatrolPoints => [];

    IReadOnlyList<IBotPatrolPoint> IMap.SniperPatrolPoints => [];

    public MockTower CreateCaptureTower() => Add(Towers);

    public MockSpawnZone CreateSpawnZone() => Add(SpawnZones);

    public MockBush CreateBush() => Add(Bushes);

    public MockDamageZone CreateDamageZone() => Add(DamageZones);

    public MockDestructible CreateDestructible() => Add(DestructibleObjects);

    private static T Add<T>(List<T> list) where T : MockObject, new()
    {
        var created = new T { Index = list.Count };
        list.Add(created);
        return created;
    }
}

public sealed class MockTower : MockObject, ICaptureTower
{
    public override GameObjectType Type => GameObjectType.Tower;

    public char Tag { get; set; }

    public Vector3 Position { get; set; }

    public Vector3 TowerCenter { get; set; }

    public IReadOnlyList<ITowerWeakSpot> WeakSpots { get; } = [new MockTowerWeakSpot(), new MockTowerWeakSpot()];

    public IReadOnlyList<ITowerBodyPart> BodyParts { get; } = [new MockTowerBodyPart(), new MockTowerBodyPart()];

    public IReadOnlyList<ITransform> Team1SpawnPoints { get; set; } = [];

    public IReadOnlyList<ITransform> Team2SpawnPoints { get; set; } = [];

    public ITharnTarget? Target { get; set; }

    public IOverlapShape? Trigger { get; } = new MockOverlap();

    public bool NotReachableTillDamageZoneIsActive => false;
}

public sealed class MockTowerWeakSpot : MockObject, ITowerWeakSpot
{
    public override GameObjectType Type => GameObjectType.TowerWeakSpot;

    public ITharnTarget? Target { get; set; }
}

public sealed class MockTowerBodyPart : MockObject, ITowerBodyPart
{
    public override GameObjectType Type => GameObjectType.TowerBodyPart;
}

public sealed class MockSpawnZone : MockObject, ISpawnZone
{
    public override GameObjectType Type => GameObjectType.SpawnZone;

    public IOverlapShape? HealTrigger { get; } = new MockOverlap();

    public List<MockTransform> SpawnPositions { get; } = [];

    IReadOnlyList<ITransform> ISpawnZone.SpawnPositions => SpawnPositions;
}

public sealed class MockBush : MockObject, IBush
{
    public override GameObjectType Type => GameObjectType.Bush;

    public int Size { get; set; } = 1;

    public IOverlapShape? Trigger { get; } = new MockOverlap();

    public Vector3 Position { get; set; }
}

public sealed class MockDamageZone : MockObject, IDamageZone
{
    public override GameObjectType Type => GameObjectType.DamageZone;

    public Vector3 Position { get; set; }

    public IOverlapShape? Trigger => null;

    public float FirstStateDuration => 0f;

    public float SecondStateDuration => 0f;

    public float FirstStateHeight => 0f;

    public float SecondStateHeight => 0f;

    public float Speed => 0f;

    public float EffectsInterval => 0f;
}

public sealed class MockDestructible : MockObject, IDestructibleObject
{
    public override GameObjectType Type => GameObjectType.DestructibleObject;

    public IOverlapShape? Trigger { get; } = new MockOverlap();

    public Vector3 Position { get; set; }

    public DestructibleState StartState { get; set; } = DestructibleState.Normal;

    public float RestoreTime { get; set; } = 1f;

    public float MaxHp { get; set; } = 1000f;

    public int Size { get; set; } = 1;

    public void GeometrySetActive(bool isActive)
    {
    }
}
