using Engine.Physics;

namespace Tharn.Sim.Physics;

/// <summary>
/// The physics of one match: its map, a body for every creature and summon of the current tick, and all questions that the rules
/// ask about them. A returned span is valid until the next query of the same kind. Results come in a fixed order: summons,
/// creatures by body index, then the map as authored.
/// </summary>
public interface ITharnWorld : IDisposable
{
    /// <summary>Null before <see cref="InitMap"/>.</summary>
    IMap? Map { get; }

    /// <summary>The creatures' bodies of this tick, by body index.</summary>
    IReadOnlyList<ITharnBody> Tharns { get; }

    void InitMap(int mapId);

    void ReleaseMap();

    /// <summary>A body for this tick; null when the creature has no template.</summary>
    ITharnBody? CreateTharn(int tharnDbId);

    /// <summary>Makes bodies ahead, so that none is made in the middle of a fight.</summary>
    void Stock(int tharnDbId, int count)
    {
    }

    /// <inheritdoc cref="Stock(int, int)"/>
    void Stock(SummonType type, int count)
    {
    }

    ISummonBody? CreateSummon(SummonType type);

    /// <summary>Hides the bodies that nobody took since the last reset.</summary>
    void FinalizeCreation();

    /// <summary>Takes all bodies back. For lag compensation the summons of the present stay.</summary>
    void Reset(bool lagCompensation);

    /// <summary>The nearest hit.</summary>
    bool Raycast(Vector3 origin, Vector3 direction, out HitInfo hit, float distance, int layerMask, bool ignoreTriggers);

    /// <summary>The nearest hit as the physics knows it, triggers ignored.</summary>
    bool Raycast(Vector3 origin, Vector3 direction, out RayHit hit, float distance, int layerMask);

    /// <summary>At most 20 hits, one for each collider, triggers ignored.</summary>
    ReadOnlySpan<HitInfo> RaycastAll(Vector3 origin, Vector3 direction, float distance, int layerMask);

    bool Spherecast(out HitInfo hit, Vector3 origin, float radius, Vector3 direction, float distance, int layerMask);

    ReadOnlySpan<HitInfo> SpherecastAll(Vector3 origin, float radius, Vector3 direction, float distance, int layerMask);

    /// <summary>At most 80 objects; one that has several colliders inside is listed for each of them.</summary>
    ReadOnlySpan<IGameplayObject> OverlapSphere(Vector3 center, float radius, int layerMask);

    ReadOnlySpan<IGameplayObject> OverlapCapsule(Vector3 point0, Vector3 point1, float radius, int layerMask);

    ReadOnlySpan<IGameplayObject> OverlapBox(Vector3 center, Vector3 halfExtents, Quaternion orientation, int layerMask);

    ReadOnlySpan<IGameplayObject> OverlapShape(IOverlapShape shape, int layerMask);

    /// <summary>Whether something on the layers stands between the two points.</summary>
    bool IsTargetObscured(Vector3 origin, Vector3 target, int checkingLayers);
}

/// <summary>An authored area of the map, such as the zone around a tower.</summary>
public interface IOverlapShape
{
    /// <summary>Writes the owners of the colliders inside and returns their number.</summary>
    int Overlap(PhysicsWorld physics, int layerMask, Span<object> results);
}
