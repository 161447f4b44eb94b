/*
 * Each query first runs through the bodies one by one and then walks the map's tree, which hands
 * primitive numbers to a small visitor struct. Rays and balls go through Cast and Caster, whose
 * MaxDistance shrinks as hits are kept, so that the tree can skip what lies farther. Overlaps go
 * through Overlap and Toucher, while FindSolid and Gatherer collect map primitives. SetGeometry
 * must come before SetActive and SetLayers, since it sizes the arrays they write to and discards
 * their earlier changes. The scratch arrays belong to the world and are reused by later calls.
 */
using System.Numerics;

namespace Engine.Physics;

/// <summary>
/// Answers rays, casts and overlaps for one match: the shared geometry of its map, and the bodies that the match places anew every
/// tick. Nothing here is ever simulated. Results come in a fixed order (bodies as given, then the map as authored), and no query
/// allocates. One thread at a time.
/// </summary>
public sealed class PhysicsWorld
{
    /// <summary>
    /// Added to the number of a map collider to sort it behind the bodies, whose orders are (index
    /// &lt;&lt; 8) + i. This holds while body indices stay below 65536, as 65536 &lt;&lt; 8 is 1
    /// &lt;&lt; 24.
    /// </summary>
    private const int GeometryOrder = 1 << 24;

    private StaticGeometry _geometry = StaticGeometry.Empty;
    private object?[] _owners = [];
    /// <summary>
    /// The mask of each map collider in this world. Zero hides it from all queries, and SetLayers
    /// may give it several bits.
    /// </summary>
    private int[] _layerBits = [];
    /// <summary>
    /// The union of _layerBits, so that a query on other layers can skip the tree altogether.
    /// </summary>
    private int _allLayerBits;
    private PhysicsBody[] _bodies = new PhysicsBody[32];
    private int _bodyCount;
    /// <summary>
    /// For each map collider the number of the last overlap that touched it; equal to _stamp means
    /// that it is already listed.
    /// </summary>
    private int[] _stamps = [];
    private int _stamp;
    /// <summary>
    /// Collider numbers found by the running overlap. One place for each collider is enough,
    /// because the stamps admit each only once.
    /// </summary>
    private int[] _touched = [];
    private int[] _found = new int[1024];

    public StaticGeometry Geometry => _geometry;

    public ReadOnlySpan<PhysicsBody> Bodies => _bodies.AsSpan(0, _bodyCount);

    /// <summary>The owners belong to the colliders of the geometry by their numbers; a shorter list leaves the rest without.</summary>
    public void SetGeometry(StaticGeometry geometry, ReadOnlySpan<object?> owners = default)
    {
        _geometry = geometry;
        _owners = new object?[geometry.ColliderCount];
        // Throws if there are more owners than colliders.
        owners.CopyTo(_owners);
        _layerBits = new int[geometry.ColliderCount];
        _stamps = new int[geometry.ColliderCount];
        _touched = new int[geometry.ColliderCount];
        // Overlap raises the stamp before it compares, so the first query uses 1 and none of the
        // fresh zeros counts as touched.
        _stamp = 0;
        for (var i = 0; i < _layerBits.Length; i++) _layerBits[i] = 1 << geometry.Colliders[i].Layer;

        RefreshLayers();
    }

    /// <summary>Takes a collider of the map out of this world, or puts it back.</summary>
    public void SetActive(int collider, bool isActive) =>
        SetLayerBit(collider, isActive ? 1 << _geometry.Colliders[collider].Layer : 0);

    /// <summary>Moves a collider of the map to other layers, in this world only.</summary>
    public void SetLayers(int collider, int mask) => SetLayerBit(collider, mask);

    /// <summary>The bodies that exist from now on, in the order in which queries list them.</summary>
    public void SetBodies(ReadOnlySpan<PhysicsBody> bodies)
    {
        // The old content need not be carried over, since the whole list is replaced.
        if (_bodies.Length < bodies.Length) _bodies = new PhysicsBody[bodies.Length * 2];

        bodies.CopyTo(_bodies);
        // Drops the references to bodies that are gone, so that the array does not keep them
        // alive: going from 10 to 7 clears places 7 to 9.
        if (_bodyCount > bodies.Length) _bodies.AsSpan(bodies.Length, _bodyCount - bodies.Length).Clear();

        _bodyCount = bodies.Length;
    }

    public bool Raycast(Vector3 origin, Vector3 direction, float distance, int layerMask, bool includeTriggers, out RayHit hit)
    {
        // A miss leaves this empty hit. On success the span of one place makes Cast keep just the
        // nearest.
        hit = default;
        return Cast(origin, direction, distance, 0f, layerMask, includeTriggers, new Span<RayHit>(ref hit)) > 0;
    }

    /// <summary>Every collider once, nearest first. With more hits than places the nearest ones are kept.</summary>
    public int RaycastAll(Vector3 origin, Vector3 direction, float distance, int layerMask, bool includeTriggers, Span<RayHit> hits) =>
        Cast(origin, direction, distance, 0f, layerMask, includeTriggers, hits);

    /// <summary>
    /// Triggers are never hit. A radius of zero or less acts as a plain ray.
    /// </summary>
    public bool SphereCast(Vector3 origin, float radius, Vector3 direction, float distance, int layerMask, out RayHit hit)
    {
        hit = default;
        return Cast(origin, direction, distance, radius, layerMask, false, new Span<RayHit>(ref hit)) > 0;
    }

    public int SphereCastAll(Vector3 origin, float radius, Vector3 direction, float distance, int layerMask, Span<RayHit> hits) =>
        Cast(origin, direction, distance, radius, layerMask, false, hits);

    /// <summary>
    /// Writes the owner of every collider that the ball touches, one entry for each collider; those without owner are left out.
    /// </summary>
    public int OverlapSphere(Vector3 center, float radius, int layerMask, bool includeTriggers, Span<object> owners) =>
        Overlap(new SphereProbe(center, radius), layerMask, includeTriggers, owners);

    public int OverlapCapsule(Vector3 end0, Vector3 end1, float radius, int layerMask, bool includeTriggers, Span<object> owners) =>
        Overlap(new CapsuleProbe(end0, end1, radius), layerMask, includeTriggers, owners);

    public int OverlapBox(
        Vector3 center, Vector3 halfExtents, Quaternion rotation, int layerMask, bool includeTriggers, Span<object> owners) =>
        Overlap(new BoxProbe(ColliderShape.Box(center, rotation, halfExtents)), layerMask, includeTriggers, owners);

    /// <summary>Walks a character by the velocity. Only the map's solid colliders on the layers stand in its way.</summary>
    public CharacterMove Move(in CharacterShape shape, int layerMask, Vector3 position, Vector3 velocity) =>
        CharacterMover.Move(this, shape, layerMask, position, velocity);

    /// <summary>
    /// Whether a character can stand with its feet at the point: pushed aside by no more than the tolerance, and lifted by no more
    /// than the given height, which is by default what slopes and steps do.
    /// </summary>
    public bool Fits(in CharacterShape shape, int layerMask, Vector3 feet, float tolerance, float? maxLift = null) =>
        CharacterMover.Fits(this, shape, layerMask, feet, tolerance, maxLift ?? shape.Radius * 0.5f + shape.StepHeight);

    /// <summary>The primitives of the map near a box, without triggers. Valid until the next call.</summary>
    internal ReadOnlyMemory<int> FindSolid(in Bounds box, int layerMask)
    {
        if ((_allLayerBits & layerMask) == 0) return default;

        var gatherer = new Gatherer(this, box, layerMask);
        _geometry.Visit(box, ref gatherer);
        // Read only after the walk, because Gatherer may have put a larger array in place of
        // _found.
        return _found.AsMemory(0, gatherer.Count);
    }

    /// <summary>
    /// Fills the span sorted by distance, then by order, and returns how many places are used.
    /// </summary>
    private int Cast(
        Vector3 origin, Vector3 direction, float distance, float radius, int layerMask, bool includeTriggers, Span<RayHit> hits)
    {
        // With a direction of length one, distances along it are world units, which the stepping
        // of a ball relies on.
        direction = Vectors.Normalize(direction);
        // Written as a negation so that a distance of NaN is refused too.
        if (!Vectors.IsFinite(origin) || !Vectors.IsFinite(direction) || direction == Vector3.Zero || !(distance > 0f) || hits.IsEmpty)
            return 0;

        // An infinite distance becomes finite here. Node.Enter reports a miss as float.MaxValue,
        // which must stay above MaxDistance for the tree to skip it.
        distance = MathF.Min(distance, 1e6f);
        var caster = new Caster(this, origin, direction, distance, radius, layerMask, includeTriggers, hits);
        // Hits on bodies can already shorten the ray before the larger walk through the map. The
        // order of the results does not depend on this, as Keep sorts them.
        for (var i = 0; i < _bodyCount; i++)
        {
            var body = _bodies[i];
            if ((body.LayerBits & layerMask) != 0) caster.Visit(body, i);
        }

        if ((_allLayerBits & layerMask) != 0) _geometry.VisitRay(origin, direction, radius, ref caster);

        return caster.Count;
    }

    private int Overlap<TProbe>(TProbe probe, int layerMask, bool includeTriggers, Span<object> owners)
        where TProbe : struct, IProbe<TProbe>
    {
        var bounds = probe.Bounds;
        if (!Vectors.IsFinite(bounds.Min) || !Vectors.IsFinite(bounds.Max)) return 0;

        var count = 0;
        var center = bounds.Center;
        // The radius of a ball around the probe's bounds. A sphere of radius 1 gives about 1.73,
        // the distance to the corner of its box; with a body reach of 2, bodies more than 3.73
        // away are skipped.
        var reach = Vector3.Distance(center, bounds.Max);
        for (var i = 0; i < _bodyCount; i++)
        {
            var body = _bodies[i];
            var limit = reach + body.Reach;
            if ((body.LayerBits & layerMask) == 0 || Vector3.DistanceSquared(center, body.Center) > limit * limit) continue;

            // Moving the probe once into the space of the body saves moving every collider into
            // the world.
            var local = probe.InSpaceOf(body);
            foreach (var collider in body.Colliders)
            {
                if ((collider.LayerBit & layerMask) != 0 && (includeTriggers || !collider.IsTrigger) && collider.Owner is not null
                    && count < owners.Length && local.Touches(collider.Shape))
                {
                    owners[count++] = collider.Owner;
                }
            }
        }

        if ((_allLayerBits & layerMask) == 0 || count == owners.Length) return count;

        var toucher = new Toucher<TProbe>(this, probe, layerMask, includeTriggers);
        // A new number makes all earlier stamps stale without clearing the array, so it must
        // change before the walk.
        _stamp++;
        _geometry.Visit(bounds, ref toucher);
        var touched = _touched.AsSpan(0, toucher.Count);
        // The tree visits in its own order; sorting brings back the authored one. It comes before
        // the cut to the free places, so the lowest numbers win when space is short.
        touched.Sort();
        // The owner cannot be null here, because Toucher passes over colliders without one.
        for (var i = 0; i < touched.Length && count < owners.Length; i++) owners[count++] = _owners[touched[i]]!;

        return count;
    }

    private void SetLayerBit(int collider, int bit)
    {
        _layerBits[collider] = bit;
        RefreshLayers();
    }

    /// <summary>
    /// Rebuilt from all colliders, because a bit that one of them loses may still be held by
    /// another.
    /// </summary>
    private void RefreshLayers()
    {
        _allLayerBits = 0;
        foreach (var bit in _layerBits) _allLayerBits |= bit;
    }

    /// <summary>
    /// Holds the state of one cast. It must be passed by reference, or the tree would not see
    /// MaxDistance shrink and Cast would not see Count grow.
    /// </summary>
    private ref struct Caster(
        PhysicsWorld world, Vector3 origin, Vector3 direction, float distance, float radius, int layerMask, bool includeTriggers,
        Span<RayHit> hits)
        : IRayVisitor
    {
        private readonly Span<RayHit> _hits = hits;
        public int Count;

        /// <summary>
        /// Stays at the full distance until the places are filled, then follows the farthest kept
        /// hit.
        /// </summary>
        public float MaxDistance { get; private set; } = distance;

        public void Visit(int primitive)
        {
            var geometry = world._geometry;
            var (collider, triangle) = geometry.Primitives[primitive];
            ref readonly var authored = ref geometry.Colliders[collider];
            // The layers come from this world, which may have changed them, but the trigger flag
            // from the shared geometry.
            if ((world._layerBits[collider] & layerMask) == 0 || (authored.IsTrigger && !includeTriggers)) return;

            RayHit hit = default;
            var isHit = triangle >= 0
                ? Test(geometry.Triangles[triangle], ref hit)
                : Test(authored.Shape, origin, direction, ref hit);
            if (isHit)
            {
                hit.Owner = world._owners[collider];
                // All triangles of a mesh get the same order, by which Keep recognises them as one
                // collider.
                hit.Order = GeometryOrder + collider;
                Keep(hit);
            }
        }

        public void Visit(PhysicsBody body, int index)
        {
            // Nearest the line comes to the middle of the body, before any collider is looked at.
            var way = body.Center - origin;
            var along = Vector3.Dot(way, direction);
            var reach = body.Reach + radius;
            // Rejects bodies behind the start, beyond the end or too far aside. The last test uses
            // Pythagoras: way (3, 4, 0) along X gives 25 - 9 = 16, so the body is 4 from the line
            // and a reach of 3 misses it. The small extra allows for rounding.
            if (along < -reach || along > MaxDistance + reach || way.LengthSquared() - along * along > reach * reach + 0.01f) return;

            var localOrigin = body.ToLocal(origin);
            // A direction is only turned, not shifted. Its length stays one, so the distance found
            // in body space also holds in the world.
            var localDirection = Vector3.Transform(direction, Quaternion.Conjugate(body.Rotation));
            var colliders = body.Colliders;
            for (var i = 0; i < colliders.Length; i++)
            {
                var collider = colliders[i];
                RayHit hit = default;
                if ((collider.LayerBit & layerMask) == 0 || (collider.IsTrigger && !includeTriggers)
                    || !Test(collider.Shape, localOrigin, localDirection, ref hit))
                {
                    continue;
                }

                // The contact of a ball lies beside its path and has to be carried back; that of a
                // ray lies on the line itself.
                hit.Point = radius > 0f ? body.ToWorld(hit.Point) : origin + direction * hit.Distance;
                hit.Normal = Vector3.Transform(hit.Normal, body.Rotation);
                hit.Owner = collider.Owner;
                // Collider 5 of body 2 gets 517. Orders stay distinct while a body has no more
                // than 256 colliders.
                hit.Order = (index << 8) + i;
                Keep(hit);
            }
        }

        /// <summary>
        /// Expects an empty hit, because the stepping starts from hit.Distance. A ball of radius
        /// 0.5 facing a wall 10 away moves 9.5 in the first step and has arrived in the second.
        /// Running out of steps or passing MaxDistance is a miss.
        /// </summary>
        private readonly bool Test(in ColliderShape shape, Vector3 from, Vector3 along, ref RayHit hit)
        {
            if (radius <= 0f)
            {
                if (!shape.Raycast(from, along, MaxDistance, out hit.Distance, out hit.Normal)) return false;

                hit.Point = from + along * hit.Distance;
                return true;
            }

            // A ball can always travel on by the gap between it and the shape.
            for (var step = 0; step < 64 && hit.Distance <= MaxDistance; step++)
            {
                var center = from + along * hit.Distance;
                hit.Point = shape.ClosestPoint(center);
                if (Arrived(center, ref hit, out var isHit)) return isHit;
            }

            return false;
        }

        private readonly bool Test(in Triangle triangle, ref RayHit hit)
        {
            if (radius <= 0f)
            {
                if (!triangle.Raycast(origin, direction, MaxDistance, out hit.Distance, out hit.Normal)) return false;

                hit.Point = origin + direction * hit.Distance;
                // A normal other than the triangle's own means that the ray met its back. Balls
                // leave this flag false.
                hit.IsFromWithin = hit.Normal != triangle.Normal;
                return true;
            }

            for (var step = 0; step < 64 && hit.Distance <= MaxDistance; step++)
            {
                var center = origin + direction * hit.Distance;
                hit.Point = Distances.OnTriangle(center, triangle);
                if (Arrived(center, ref hit, out var isHit)) return isHit;
            }

            return false;
        }

        /// <summary>
        /// Returns true when the search is over, with isHit telling how it ended; otherwise moves
        /// the distance on by the gap.
        /// </summary>
        private readonly bool Arrived(Vector3 center, ref RayHit hit, out bool isHit)
        {
            var gap = Vector3.Distance(center, hit.Point) - radius;
            isHit = gap <= 0.001f;
            if (isHit)
            {
                hit.Normal = Vectors.Normalize(center - hit.Point);
                // Like a ray, a ball that starts inside a shape does not hit it.
                isHit = hit.Distance > 0f || gap >= 0f;
                // A ball that starts overlapping, say with a gap of -0.2 at distance 0, ends the
                // search as a miss instead of going on to the far side.
                return true;
            }

            hit.Distance += gap;
            return false;
        }

        /// <summary>
        /// Inserts a hit into the sorted list. With 2, 5 and 9 in three places, a new 4 overwrites
        /// the 9 and moves before the 5, which leaves 2, 4, 5 and a MaxDistance of 5.
        /// </summary>
        private void Keep(in RayHit hit)
        {
            // The triangles of one mesh are one collider: only the nearest counts.
            var place = Count;
            for (var i = 0; i < Count; i++)
            {
                if (_hits[i].Order == hit.Order)
                {
                    place = i;
                    break;
                }
            }

            if (place < Count)
            {
                // The same collider is already listed at least as near.
                if (hit.Distance >= _hits[place].Distance) return;
            }
            else if (Count < _hits.Length)
            {
                Count++;
            }
            else if (IsBefore(hit, _hits[Count - 1]))
            {
                place = Count - 1;
            }
            else
            {
                return;
            }

            while (place > 0 && IsBefore(hit, _hits[place - 1]))
            {
                _hits[place] = _hits[place - 1];
                place--;
            }

            _hits[place] = hit;
            // While places are free, farther hits are still wanted, so the ray is shortened only
            // once the list is full.
            if (Count == _hits.Length) MaxDistance = _hits[Count - 1].Distance;
        }

        private static bool IsBefore(in RayHit a, in RayHit b) =>
            a.Distance < b.Distance || (a.Distance == b.Distance && a.Order < b.Order);
    }

    private struct Gatherer(PhysicsWorld world, Bounds box, int layerMask) : IPrimitiveVisitor
    {
        public int Count;

        public void Visit(int primitive)
        {
            var (collider, triangle) = world._geometry.Primitives[primitive];
            // The tree has tested only the bounds of the whole leaf. Triangles are tested once
            // more on their own; shapes are passed on without that, so some may lie outside the
            // box.
            if ((world._layerBits[collider] & layerMask) == 0 || world._geometry.Colliders[collider].IsTrigger
                || (triangle >= 0 && !world._geometry.Triangles[triangle].Bounds.Overlaps(box)))
            {
                return;
            }

            if (Count == world._found.Length) Array.Resize(ref world._found, Count * 2);

            world._found[Count++] = primitive;
        }
    }

    private struct Toucher<TProbe>(PhysicsWorld world, TProbe probe, int layerMask, bool includeTriggers) : IPrimitiveVisitor
        where TProbe : struct, IProbe<TProbe>
    {
        public int Count;

        public void Visit(int primitive)
        {
            var geometry = world._geometry;
            var (collider, triangle) = geometry.Primitives[primitive];
            ref readonly var authored = ref geometry.Colliders[collider];
            // The stamp is checked before the costly touch test, so the remaining triangles of a
            // mesh are skipped after its first touch.
            if ((world._layerBits[collider] & layerMask) == 0 || (authored.IsTrigger && !includeTriggers)
                || world._owners[collider] is null || world._stamps[collider] == world._stamp)
            {
                return;
            }

            if (triangle >= 0 ? probe.Touches(geometry.Triangles[triangle]) : probe.Touches(authored.Shape))
            {
                world._stamps[collider] = world._stamp;
                world._touched[Count++] = collider;
            }
        }
    }
}
