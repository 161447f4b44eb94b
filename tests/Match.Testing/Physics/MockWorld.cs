using System.Numerics;
using Engine.Physics;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Match.Testing;

/// <summary>
/// A physics world without physics: queries answer what its owner queued, one answer for each query, and nothing when the queue is
/// empty. For systems that have to run where no scene exists.
/// </summary>
public sealed class MockWorld : ITharnWorld
{
    private readonly List<MockTharn> _tharns = [];

    public int ResetCalled { get; private set; }

    /// <summary>Stays 0.</summary>
    public int OverlapSphereCallCount { get; }

    public MockMap Map { get; set; } = new();

    /// <summary>Answers of rays and sphere casts.</summary>
    public Queue<HitInfo[]> RayCastResults { get; } = new();

    public Queue<MockObject[]> OverlapResults { get; } = new();

    public Queue<bool> IsObscuredResults { get; } = new();

    public IReadOnlyList<MockTharn> Tharns => _tharns;

    IMap ITharnWorld.Map => Map;

    IReadOnlyList<ITharnBody> ITharnWorld.Tharns => _tharns;

    public void AddRaycastResult(params HitInfo[] hits) => RayCastResults.Enqueue(hits);

    public void AddOverlapResult(params MockObject[] objects) => OverlapResults.Enqueue(objects);

    public void AddObscuredResult(bool isObscured) => IsObscuredResults.Enqueue(isObscured);

    public void InitMap(int mapId)
    {
    }

    public void ReleaseMap()
    {
    }

    public ITharnBody CreateTharn(int tharnDbId) => CreateTharn(null);

    public MockTharn CreateTharn(Entity? entity)
    {
        var body = new MockTharn { Index = _tharns.Count };
        _tharns.Add(body);
        if (entity is not null)
        {
            body.EntityId = entity.Id;
            entity.Avatar!.BodyIndex = body.Index;
        }

        return body;
    }

    public ISummonBody CreateSummon(SummonType type) => new MockSummon();

    public void FinalizeCreation()
    {
    }

    /// <summary>Counts the call; the bodies stay.</summary>
    public void Reset(bool lagCompensation) => ResetCalled++;

    public bool Raycast(Vector3 origin, Vector3 direction, out HitInfo hit, float distance, int layerMask, bool ignoreTriggers) =>
        TakeHit(out hit);

    public bool Raycast(Vector3 origin, Vector3 direction, out RayHit hit, float distance, int layerMask)
    {
        hit = default;
        return false;
    }

    public bool LineCast(Vector3 start, Vector3 end, out RayHit hit, int layerMask)
    {
        hit = default;
        return false;
    }

    public ReadOnlySpan<HitInfo> RaycastAll(Vector3 origin, Vector3 direction, float distance, int layerMask) => TakeHits();

    public bool Spherecast(out HitInfo hit, Vector3 origin, float radius, Vector3 direction, float distance, int layerMask) =>
        TakeHit(out hit);

    public ReadOnlySpan<HitInfo> SpherecastAll(Vector3 origin, float radius, Vector3 direction, float distance, int layerMask) =>
        TakeHits();

    public ReadOnlySpan<IGameplayObject> OverlapSphere(Vector3 center, float radius, int layerMask) => TakeOverlap();

    public ReadOnlySpan<IGameplayObject> OverlapCapsule(Vector3 point0, Vector3 point1, float radius, int layerMask) => TakeOverlap();

    public ReadOnlySpan<IGameplayObject> OverlapBox(Vector3 center, Vector3 halfExtents, Quaternion orientation, int layerMask) =>
        TakeOverlap();

    public ReadOnlySpan<IGameplayObject> OverlapShape(IOverlapShape shape, int layerMask) => TakeOverlap();

    public bool IsTargetObscured(Vector3 origin, Vector3 target, int checkingLayers) =>
        IsObscuredResults.TryDequeue(out var isObscured) && isObscured;

    public void Dispose()
    {
    }

    private HitInfo[] TakeHits() => RayCastResults.TryDequeue(out var hits) ? hits : [];

    private bool TakeHit(out HitInfo hit)
    {
        var hits = TakeHits();
        hit = hits.Length > 0 ? hits[0] : default;
        return hits.Length > 0;
    }

    private IGameplayObject[] TakeOverlap() => OverlapResults.TryDequeue(out var objects) ? [.. objects] : [];
}
