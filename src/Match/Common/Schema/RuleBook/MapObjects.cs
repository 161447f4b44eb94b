using Tharn.Meta;

namespace Tharn.Common.RuleBook;

/// <summary>A tower of the map.</summary>
public sealed partial class CaptureTower
{
    [Live(8)] public int Tag;
    [Live(8, Bias = 1)] public int TowerIndex;
    [Live(3)] public int WeakSpotCount;
}

/// <summary>A spawn zone of the map; the first belongs to the first team.</summary>
public sealed partial class SpawnArea
{
    [Live(5)] public int SpawnPointCount;
    [Live(5)] public int SpawnZoneIndex;
}

/// <summary>One place in a spawn area.</summary>
public sealed partial class SpawnPoint
{
    [Live(13, Scale = 10, Offset = 300f)] public Vector3 Position;
    [Live(13, Scale = 10, Offset = 360f)] public float Rotation;
    [Live(Ref)] public uint SpawnPointId;
}

/// <summary>A bush of the map and the largest creature that it hides.</summary>
public sealed partial class Bush
{
    [Live(8, Bias = 1)] public int BushIndex;
    [Live(2)] public TharnSize Size;
}

/// <summary>A hazard of the map, which goes up and down.</summary>
public sealed partial class DamageZone
{
    public int DamageTypeIndex;
    [Live(16)] public int EffectsInterval;
    [Live(20, Scale = 1000, Offset = 300f)] public float FirstStateHeight;
    [Live(8, Bias = 1)] public int Index;
    [Live(16)] public int OffTimeInterval;
    [Live(16)] public int OnTimeInterval;
    [Live(20, Scale = 1000, Offset = 300f)] public float SecondStateHeight;
    [Live(23, Scale = 10000, Offset = 300f)] public float Speed;
}

/// <summary>A breakable object of the map and the smallest creature that breaks it.</summary>
[Add(nameof(Size), nameof(Index), nameof(RestoreTime), nameof(MaxHealth))]
public sealed partial class Destructible
{
    [Live(8, Bias = 1)] public int Index;
    [Live(20, Scale = 10)] public float MaxHealth;
    [Live(16)] public int RestoreTime = -1;
    [Live(2)] public TharnSize Size;
}
