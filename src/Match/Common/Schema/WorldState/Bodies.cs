namespace Tharn.Common.WorldState;

/// <summary>Where something stands. A creature that is just being placed has it in BlockedTransform.</summary>
[Add(nameof(Position), nameof(Rotation))]
public sealed partial class CTransform
{
    [Live(17, Scale = 100, Offset = 655.35f)][Blend(Linear)] public Vector3 Position;
    [Blend(Spherical)] public Quaternion Rotation = Quaternion.Identity;
    [Live(12, Scale = 10)] public float YAxisAngleForSerialization;
}

/// <summary>How a creature moves this tick.</summary>
public sealed partial class Movement
{
    public Vector2 MovementDirection;
    public float TravelledDistance;
    [Live(18, Scale = 1000, Offset = 100f)] public Vector3 VelocityPerTick;
}

/// <summary>How tall a creature is; a client only learns that it has a body.</summary>
public sealed partial class TharnDimensions
{
    public float Height;
}

/// <summary>A part of a creature that takes more damage, an entity of its own.</summary>
public sealed partial class TharnWeakSpot
{
    [Once(Ref)] public uint AvatarId;
    public int WeakSpotIndex;
}

/// <summary>Something to aim at.</summary>
public sealed partial class AimAssist
{
    [Once(3)] public TargetType TargetType;
}

/// <summary>A thing that an ability called, until its tick.</summary>
public sealed partial class Summon
{
    public ISummonBody? Body;
    [Once(Ref)] public uint OwnerId;
    [Once(11)] public uint RulesId;
    [Once(16)] public int UnsummonTick;
}

/// <summary>A swarm that an ability sends across the arena.</summary>
[Add(nameof(From), nameof(To))]
public sealed partial class SwarmTransform
{
    [Once(17, Scale = 100, Offset = 655.35f)] public Vector2 From;
    [Live(17, Scale = 100, Offset = 655.35f)][Blend(Linear)] public Vector2 Position;
    [Once(17, Scale = 100, Offset = 655.35f)] public Vector2 To;
}

/// <summary>The creature stands in a bush and may be hidden.</summary>
[Add(nameof(BushEnterTick))]
public sealed partial class InBush
{
    public int BushEnterTick = -1;
    [Live(8, Bias = 1)] public int BushIndex = -1;
    public int LastCollisionTick = -1;
}

/// <summary>The creature stands in a zone that hurts.</summary>
[Add(nameof(DamageZoneEnterTick))]
public sealed partial class InDamageZone
{
    public int DamageZoneEnterTick = -1;
    [Live(6, Bias = 1)] public int DamageZoneIndex = -1;
    public int LastCollisionTick = -1;
    public int NextDamageTick = -1;
}
