/*
 * Keeps the pooled bodies of one match and answers rays, casts and overlaps about them and the
 * map. A rebuild runs Reset, then CreateTharn and CreateSummon, then FinalizeCreation. These
 * mostly just mark the bodies as changed; ShowBodies passes the new list to the physics when the
 * next query needs it. Queries write into fixed buffers and return views of them, shared by all
 * ray and sphere casts on one side and all overlaps on the other, so an instance serves one caller
 * at a time.
 */
using System.Runtime.InteropServices;
using Engine;
using Engine.Physics;
using Tharn.Common.Logger;
using Tharn.Sim.Physics.Objects;

namespace Tharn.Sim.Physics;

/// <summary>
/// The physics of one match over templates. It is never stepped: the systems rebuild its bodies from the world state in every tick
/// and for every look into the past.
/// </summary>
public sealed class TharnWorld : ITharnWorld
{
    private const int TharnPoolCapacity = 20;
    private const int OverlapBufferSize = 80;
    private const int RaycastBufferSize = 20;

    /// <summary>
    /// Shared by all worlds and raised with Interlocked, since matches run on several threads; the
    /// first world gets suffix 0.
    /// </summary>
    private static int _nextWorldIndex;

    private readonly ITharnPrefabProvider _provider;
    private readonly Scene _scene;
    private readonly GameplayObjectPoolCollection<MountPointScript> _framePools;
    private readonly GameplayObjectPoolCollection<TharnBody> _tharnPools;
    private readonly GameplayObjectPoolCollection<SummonBody> _summonPools;
    private readonly RayHit[] _hitBuffer = new RayHit[RaycastBufferSize];
    /// <summary>
    /// Must be as long as _hitBuffer, because hits are converted index by index. The two overlap
    /// buffers depend on each other in the same way.
    /// </summary>
    private readonly HitInfo[] _hitScanResults = new HitInfo[RaycastBufferSize];
    private readonly object[] _colliderBuffer = new object[OverlapBufferSize];
    private readonly IGameplayObject[] _overlapResults = new IGameplayObject[OverlapBufferSize];
    private readonly List<TharnBody> _tharns = new(TharnPoolCapacity);
    private readonly List<SummonBody> _summons = new(TharnPoolCapacity);
    /// <summary>
    /// The objects the physics was last told of; Reset takes them over as leftovers.
    /// </summary>
    private readonly List<GameplayObject> _shown = new(OverlapBufferSize);
    private readonly List<GameplayObject> _leftovers = new(OverlapBufferSize);
    private readonly List<PhysicsBody> _bodies = new(OverlapBufferSize);
    private bool _bodiesChanged;
    private Map? _map;

    /// <param name="runtime">Holds the bodies; that of the calling thread by default.</param>
    public TharnWorld(ITharnPrefabProvider provider, string worldPrefix, Runtime? runtime = null)
    {
        _provider = provider;
        _scene = (runtime ?? Runtime.Current).Scenes.Create($"{worldPrefix}-{Interlocked.Increment(ref _nextWorldIndex) - 1}");
        _framePools = new GameplayObjectPoolCollection<MountPointScript>(
            provider.GetFramePrefab, TharnPoolCapacity, TharnPoolCapacity, _scene);
        // Enter gives each body the PhysicsBody that ShowBodies uses without a null check. Frames
        // need none, as they are never shown.
        _tharnPools = new GameplayObjectPoolCollection<TharnBody>(
            provider.GetTharnPrefab, TharnPoolCapacity, TharnPoolCapacity, _scene, Enter);
        _summonPools = new GameplayObjectPoolCollection<SummonBody>(
            provider.GetSummonPrefab, Enum.GetValues<SummonType>().Length, TharnPoolCapacity, _scene, body => body.CreatePhysicsBody());
    }

    /// <summary>The shapes behind the objects, for whoever needs no gameplay objects.</summary>
    public PhysicsWorld Physics { get; } = new();

    public IMap? Map => _map;

    public IReadOnlyList<ITharnBody> Tharns => _tharns;

    public void InitMap(int mapId)
    {
        if (_map is not null)
        {
            Log.Error("Map is already initialized!");
            return;
        }

        var template = _provider.GetMapPrefab(mapId);
        var instance = template.Instantiate(_scene);
        instance.Active = true;
        _map = instance.GetComponent<Map>();
        if (_map is null)
        {
            // Without this the useless instance would stay in the scene. As _map is still null,
            // InitMap can be called again after the throw.
            instance.DestroyNow();
            throw new InvalidOperationException($"The map template \"{template.Name}\" has no {nameof(Physics)}.{nameof(Map)} on its root.");
        }

        ScenePhysics.SetMap(Physics, template, instance, GameplayObject.FindOwner);
    }

    public void ReleaseMap()
    {
        if (_map is null) return;

        _map.SceneObject.DestroyNow();
        _map = null;
        // Queries ask Physics and not the scene, so its geometry has to be emptied as well.
        Physics.SetGeometry(StaticGeometry.Empty);
    }

    public ITharnBody? CreateTharn(int tharnDbId)
    {
        var body = _tharnPools.GetPool(tharnDbId).GetObject();
        if (body is null)
        {
            Log.Error($"Body prefab for tharn with id {tharnDbId} was not found!");
            return null;
        }

        // Taken before the body is added, so it equals the place in Tharns: the third creature
        // gets 2. The order of creation thus also sets the order of query results.
        body.Index = _tharns.Count;
        if (_framePools.GetPool(tharnDbId).GetObject() is { } frame) Mount(frame, body);
        else body.SetMountPoints([]);

        _tharns.Add(body);
        _bodiesChanged = true;
        return body;
    }

    public void Stock(int tharnDbId, int count)
    {
        // Runs until AddSpare returns null. Spare bodies enter neither _tharns nor the changed
        // flag, so queries do not see them.
        while (_tharnPools.GetPool(tharnDbId).AddSpare(count) is { } body)
        {
            if (_framePools.GetPool(tharnDbId).AddSpare(count) is { } frame) Mount(frame, body);
        }
    }

    public void Stock(SummonType type, int count)
    {
        while (_summonPools.GetPool((int)type).AddSpare(count) is not null)
        {
        }
    }

    public ISummonBody? CreateSummon(SummonType type)
    {
        var body = _summonPools.GetPool((int)type).GetObject();
        if (body is not null)
        {
            _summons.Add(body);
            _bodiesChanged = true;
        }

        return body;
    }

    public void FinalizeCreation()
    {
        _framePools.DeactivateFreeObjects();
        _tharnPools.DeactivateFreeObjects();
        _summonPools.DeactivateFreeObjects();
        _leftovers.Clear();
        // Set even when nothing was created: Reset does not set it, and without it the freed
        // bodies would go on being hit.
        _bodiesChanged = true;
    }

    public void Reset(bool lagCompensation)
    {
        // What was freed stays in place until it is taken again or hidden.
        ShowBodies();
        // ShowBodies has just brought _shown up to date, so bodies created since the last query
        // are among the leftovers too.
        _leftovers.Clear();
        _leftovers.AddRange(_shown);
        // Summons that stay are still taken, so ShowBodies lists them from _summons and skips them
        // among the leftovers.
        if (!lagCompensation)
        {
            _summonPools.FreeAllObjects();
            _summons.Clear();
        }

        _tharns.Clear();
        _framePools.FreeAllObjects();
        _tharnPools.FreeAllObjects();
    }

    public bool Raycast(Vector3 origin, Vector3 direction, out HitInfo hit, float distance, int layerMask, bool ignoreTriggers)
    {
        ShowBodies();
        // The physics asks the opposite question, whether triggers count, hence the negation.
        var isHit = Physics.Raycast(origin, direction, distance, layerMask, !ignoreTriggers, out var raw);
        hit = isHit ? ConvertHit(raw) : default;
        return isHit;
    }

    public bool Raycast(Vector3 origin, Vector3 direction, out RayHit hit, float distance, int layerMask)
    {
        ShowBodies();
        return Physics.Raycast(origin, direction, distance, layerMask, false, out hit);
    }

    public ReadOnlySpan<HitInfo> RaycastAll(Vector3 origin, Vector3 direction, float distance, int layerMask)
    {
        ShowBodies();
        return ConvertAllHits(Physics.RaycastAll(origin, direction, distance, layerMask, false, _hitBuffer));
    }

    public bool Spherecast(out HitInfo hit, Vector3 origin, float radius, Vector3 direction, float distance, int layerMask)
    {
        ShowBodies();
        var isHit = Physics.SphereCast(origin, radius, direction, distance, layerMask, out var raw);
        hit = isHit ? ConvertHit(raw) : default;
        return isHit;
    }

    public ReadOnlySpan<HitInfo> SpherecastAll(Vector3 origin, float radius, Vector3 direction, float distance, int layerMask)
    {
        ShowBodies();
        return ConvertAllHits(Physics.SphereCastAll(origin, radius, direction, distance, layerMask, _hitBuffer));
    }

    public ReadOnlySpan<IGameplayObject> OverlapSphere(Vector3 center, float radius, int layerMask)
    {
        ShowBodies();
        return ConvertAllOverlaps(Physics.OverlapSphere(center, radius, layerMask, false, _colliderBuffer));
    }

    public ReadOnlySpan<IGameplayObject> OverlapCapsule(Vector3 point0, Vector3 point1, float radius, int layerMask)
    {
        ShowBodies();
        return ConvertAllOverlaps(Physics.OverlapCapsule(point0, point1, radius, layerMask, false, _colliderBuffer));
    }

    public ReadOnlySpan<IGameplayObject> OverlapBox(Vector3 center, Vector3 halfExtents, Quaternion orientation, int layerMask)
    {
        ShowBodies();
        return ConvertAllOverlaps(Physics.OverlapBox(center, halfExtents, orientation, layerMask, false, _colliderBuffer));
    }

    public ReadOnlySpan<IGameplayObject> OverlapShape(IOverlapShape shape, int layerMask)
    {
        ShowBodies();
        return ConvertAllOverlaps(shape.Overlap(Physics, layerMask, _colliderBuffer));
    }

    public bool IsTargetObscured(Vector3 origin, Vector3 target, int checkingLayers)
    {
        var way = target - origin;
        // Points less than 0.1 apart never hide each other: a gap of 0.05 gives 0.0025. This also
        // keeps a ray without direction from being cast.
        if (way.LengthSquared() < 0.01f) return false;

        ShowBodies();
        return Physics.Raycast(origin, way, way.Length(), checkingLayers, false, out _);
    }

    public void Dispose()
    {
        // The map instance lives in this scene, so _map is only dropped below and not destroyed by
        // itself.
        if (!_scene.IsDestroyed) _scene.Runtime.Scenes.Unload(_scene);

        Physics.SetGeometry(StaticGeometry.Empty);
        Physics.SetBodies([]);
        _map = null;
    }

    private static void Mount(MountPointScript frame, TharnBody body)
    {
        // The frame hangs on the bone that its own BoneIndex names and so moves with the body.
        frame.Transform.SetParent(body.GetByFrameBoneIndex(frame.BoneIndex), false);
        frame.Transform.LocalRotation = Quaternion.Identity;
        body.SetMountPoints(frame.WeaponMountPoints);
    }

    private static HitInfo ConvertHit(in RayHit raw)
    {
        // An owner that is no gameplay object becomes null, which ray searches treat as plain
        // geometry. A body part gives way to its weak spot when the point hit lies on one, so
        // filters see the weak spot's type.
        var found = raw.Owner as IGameplayObject;
        if (found is ITharnBodyPart part && part.GetWeakSpot(raw.Point) is { } weakSpot) found = weakSpot;

        return new HitInfo(raw.Point, raw.Normal, found);
    }

    private void Enter(TharnBody body)
    {
        body.CreatePhysicsBody();
        body.World = Physics;
    }

    private ReadOnlySpan<HitInfo> ConvertAllHits(int count)
    {
        for (var i = 0; i < count; i++) _hitScanResults[i] = ConvertHit(_hitBuffer[i]);

        return _hitScanResults.AsSpan(0, count);
    }

    private ReadOnlySpan<IGameplayObject> ConvertAllOverlaps(int count)
    {
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            // Plain geometry is skipped and the rest closes up in order: five owners, two of them
            // plain, give a span of three.
            if (_colliderBuffer[i] is IGameplayObject found) _overlapResults[kept++] = found;
        }

        return _overlapResults.AsSpan(0, kept);
    }

    /// <summary>
    /// Tells the physics which bodies exist, when that changed: summons, creatures by index, then what waits to be hidden.
    /// </summary>
    private void ShowBodies()
    {
        if (!_bodiesChanged) return;

        _bodiesChanged = false;
        _shown.Clear();
        foreach (var summon in _summons) _shown.Add(summon);

        foreach (var tharn in _tharns) _shown.Add(tharn);

        foreach (var leftover in _leftovers)
        {
            // A leftover that was taken again is already listed above and would otherwise appear
            // twice. If two creatures were freed and one is back, only the other is added here.
            if (!leftover.IsTaken) _shown.Add(leftover);
        }

        _bodies.Clear();
        // Keeps the order of _shown, on which the fixed order of results rests.
        foreach (var shown in _shown) _bodies.Add(shown.PhysicsBody!);

        Physics.SetBodies(CollectionsMarshal.AsSpan(_bodies));
    }
}
