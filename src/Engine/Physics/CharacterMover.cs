using System.Numerics;

namespace Engine.Physics;

/// <summary>
/// An upright capsule that walks. Center is relative to the position that moves, the height includes both round ends, and the
/// slope limit is the steepest ground in degrees on which it stands.
/// </summary>
public readonly record struct CharacterShape(Vector3 Center, float Radius, float Height, float StepHeight, float SlopeLimit)
{
    /// <summary>From the centre to the sides of the box around it.</summary>
    internal Vector3 HalfSize => new(Radius, MathF.Max(Radius, Height * 0.5f), Radius);
}

public readonly record struct CharacterMove(Vector3 Position, bool IsGrounded);

/// <summary>
/// Walks a character through the geometry of a map: up ramps and low steps, along walls, down ledges. Bodies never stand in its
/// way. It goes in strides of at most half the radius, so that it can't pass through anything. First it walks, then it falls.
/// </summary>
internal struct CharacterMover
{
    private const int Passes = 4;
    private const float Touch = 0.001f;

    /// <summary>Squared. A shape that is nearer to the capsule's axis is right in it, and shows no way out.</summary>
    private const float Through = 1e-9f;

    private const int MaxStrides = 400;

    /// <summary>
    /// As far as it goes before it looks around again. A slope lifts it and a wall leads it aside by nearly as much: whoever dashes would
    /// come out behind a cliff that he had not seen.
    /// </summary>
    private const float Sight = 1f;

    private readonly StaticGeometry _geometry;
    private readonly ReadOnlyMemory<int> _candidates;
    private readonly float _radius;
    private readonly float _core;
    private readonly float _step;
    private readonly float _walkable;

    /// <summary>The centre of the capsule's lower end.</summary>
    private Vector3 _bottom;

    /// <summary>Height of the feet before the present stride, from which steps are measured.</summary>
    private float _feet;

    /// <summary>Whether two walls at once have pushed it.</summary>
    private bool _isInCorner;

    private readonly Vector3 Top => _bottom + new Vector3(0f, _core, 0f);

    private CharacterMover(StaticGeometry geometry, ReadOnlyMemory<int> candidates, in CharacterShape shape, Vector3 position)
    {
        _geometry = geometry;
        _candidates = candidates;
        _radius = shape.Radius;
        _core = MathF.Max(0f, shape.Height - 2f * shape.Radius);
        _step = shape.StepHeight;
        _walkable = MathF.Cos(Math.Clamp(shape.SlopeLimit, 0f, 89f) * Vectors.RadiansPerDegree);
        _bottom = position + shape.Center - new Vector3(0f, _core * 0.5f, 0f);
    }

    public static CharacterMove Move(PhysicsWorld world, in CharacterShape shape, int layerMask, Vector3 position, Vector3 velocity)
    {
        if (!Vectors.IsFinite(position) || !Vectors.IsFinite(velocity)) return new CharacterMove(position, false);

        var way = velocity with { Y = 0f };
        var parts = (int)Math.Clamp(MathF.Ceiling(way.Length() / Sight), 1f, MaxStrides);
        way /= parts;
        for (var i = 1; i < parts; i++) position = MoveInSight(world, shape, layerMask, position, way).Position;

        return MoveInSight(world, shape, layerMask, position, way with { Y = velocity.Y });
    }

    private static CharacterMove MoveInSight(PhysicsWorld world, in CharacterShape shape, int layerMask, Vector3 position, Vector3 velocity)
    {
        var start = Bounds.Around(position + shape.Center, shape.HalfSize);
        var room = start.Include(Bounds.Around(position + shape.Center + velocity, shape.HalfSize)).Grow(shape.StepHeight + 0.1f);
        var candidates = world.FindSolid(room, layerMask);
        if (candidates.Length == 0) return new CharacterMove(position + velocity, false);

        var mover = new CharacterMover(world.Geometry, candidates, shape, position);
        var before = mover._bottom;
        mover.Walk(velocity with { Y = 0f });
        if (mover._isInCorner && mover.IsLedBack(before, velocity)) mover._bottom = before;

        var isGrounded = mover.Fall(velocity.Y);
        return new CharacterMove(position + (mover._bottom - before), isGrounded);
    }

    public static bool Fits(PhysicsWorld world, in CharacterShape shape, int layerMask, Vector3 feet, float tolerance, float maxLift)
    {
        var position = feet - shape.Center + new Vector3(0f, shape.HalfSize.Y, 0f);
        var room = Bounds.Around(position + shape.Center, shape.HalfSize).Grow(shape.StepHeight + shape.Radius * 0.5f);
        var mover = new CharacterMover(world.Geometry, world.FindSolid(room, layerMask), shape, position) { _feet = feet.Y };
        mover._bottom.Y -= 0.01f;
        var before = mover._bottom;
        if (!mover.Settle(out var isOnGround) || !isOnGround) return false;

        var pushed = mover._bottom - before;
        return pushed.X * pushed.X + pushed.Z * pushed.Z <= tolerance * tolerance && pushed.Y <= maxLift;
    }

    /// <summary>
    /// Whether the next step would undo this one. In a wide corner each wall pushes towards the other one: whoever leans into it would
    /// tremble as long as he does. Over a low rock or an edge beside a wall, a step back may be part of the way on.
    /// </summary>
    private readonly bool IsLedBack(Vector3 start, Vector3 velocity)
    {
        var next = this;
        next.Fall(velocity.Y);
        next.Walk(velocity with { Y = 0f });
        return Vectors.HorizontalDistanceSquared(start, next._bottom) < Vectors.HorizontalDistanceSquared(start, _bottom) * 0.25f;
    }

    private void Walk(Vector3 way)
    {
        var strides = Strides(way.Length());
        for (var i = 0; i < strides; i++)
        {
            var before = _bottom;
            _feet = _bottom.Y - _radius;
            _bottom += way / strides;
            // A stride is at most half a radius long: whoever is pushed by more than a whole one would come out behind the rock before him.
            if (!Settle(out _) || Vectors.HorizontalDistanceSquared(before, _bottom) > _radius * _radius)
            {
                _bottom = before;
                return;
            }
        }
    }

    /// <summary>True when it stands on something afterwards.</summary>
    private bool Fall(float way)
    {
        // Without a fall of its own it still has to notice the ground right below.
        var isProbe = way == 0f;
        if (isProbe) way = -0.02f;

        var strides = Strides(MathF.Abs(way));
        for (var i = 0; i < strides; i++)
        {
            var before = _bottom;
            _feet = _bottom.Y - _radius;
            _bottom.Y += way / strides;
            var fits = Settle(out var isOnGround);
            if (!fits || (isProbe && !isOnGround))
            {
                _bottom = before;
                return way < 0f && isOnGround;
            }

            if (isOnGround && way < 0f) return true;
        }

        return false;
    }

    private readonly int Strides(float length) =>
        length <= 0f ? 0 : Math.Clamp((int)MathF.Ceiling(length / (_radius * 0.5f)), 1, MaxStrides);

    /// <summary>Moves the capsule out of what it stands in: up from ground, sideways from walls. False when it finds no room.</summary>
    private bool Settle(out bool isOnGround)
    {
        isOnGround = false;
        var last = Vector3.Zero;
        for (var pass = 0; ; pass++)
        {
            var lift = 0f;
            foreach (var candidate in _candidates.Span)
            {
                if (IsGround(candidate, out var needed))
                {
                    isOnGround = true;
                    lift = MathF.Max(lift, needed);
                }
            }

            _bottom.Y += lift;
            var deepest = Touch + _radius * 0.01f;
            var push = Vector3.Zero;
            foreach (var candidate in _candidates.Span)
            {
                if (IsWall(candidate, out var normal, out var depth) && depth > deepest)
                {
                    deepest = depth;
                    push = Push(normal, depth);
                }
            }

            if (push == Vector3.Zero) return true;

            if (pass == Passes) return false;

            var way = Vectors.Normalize(push);
            push = Between(last, way, push);
            _isInCorner |= last != Vector3.Zero;
            last = way;
            _bottom += push;
        }
    }

    /// <summary>
    /// The way out of a second wall that leads along the first one: straight out of it, the capsule would stand in the first one again.
    /// </summary>
    private static Vector3 Between(Vector3 last, Vector3 normal, Vector3 push)
    {
        var across = Vector3.Dot(last, normal);
        return across is >= 0f or < -0.97f ? push : (normal - last * across) * (push.Length() / (1f - across * across));
    }

    /// <summary>A wall never lifts, however it leans: only what hangs overhead presses down.</summary>
    private static Vector3 Push(Vector3 normal, float depth)
    {
        var flat = MathF.Sqrt(normal.X * normal.X + normal.Z * normal.Z);
        return flat < 0.3f
            ? new Vector3(0f, normal.Y < 0f ? -depth : depth, 0f)
            : new Vector3(normal.X, 0f, normal.Z) * (depth / (flat * flat));
    }

    /// <summary>Whether the lower end stands in something that carries it, and how far up it has to go to stand on top.</summary>
    private readonly bool IsGround(int primitive, out float lift)
    {
        lift = 0f;
        var (collider, triangle) = _geometry.Primitives[primitive];
        return triangle >= 0
            ? IsGround(_geometry.Triangles[triangle], out lift)
            : _geometry.Colliders[collider].Shape is var shape && shape.Kind == ShapeKind.Box
                ? IsGroundBox(shape, out lift)
                : IsGroundRound(shape, out lift);
    }

    private readonly bool IsGroundRound(in ColliderShape shape, out float lift)
    {
        lift = 0f;
        var core = Distances.OnSegment(shape.End0, shape.End1, _bottom);
        var way = _bottom - core;
        var distance = way.Length();
        var reach = _radius + shape.Radius;
        if (distance >= reach || way.Y < _walkable * distance) return false;

        lift = LiftOver(core, reach);
        return true;
    }

    private readonly bool IsGroundBox(in ColliderShape box, out float lift)
    {
        lift = 0f;
        var local = box.ToLocal(_bottom);
        var nearest = Vector3.Clamp(local, -box.HalfExtents, box.HalfExtents);
        var way = local - nearest;
        var distance = way.Length();
        if (distance >= _radius) return false;

        if (distance < 1e-5f)
        {
            var inner = NearestFace(box, local, out var exit);
            lift = inner.Y >= _walkable ? (exit + _radius) / inner.Y : 0f;
            return inner.Y >= _walkable;
        }

        var normal = box.DirectionToOuter(way / distance);
        var faces = 0;
        var bestFace = -1f;
        for (var axis = 0; axis < 3; axis++)
        {
            if (way[axis] == 0f) continue;

            faces++;
            var up = (axis == 0 ? box.X.Y : axis == 1 ? box.Y.Y : box.Z.Y) * MathF.Sign(way[axis]);
            bestFace = MathF.Max(bestFace, up);
        }

        if (faces == 1)
        {
            lift = (_radius - distance) / MathF.Max(normal.Y, 0.01f);
            return normal.Y >= _walkable;
        }

        var edge = box.ToOuter(nearest);
        if (normal.Y < _walkable && (bestFace < _walkable || edge.Y - _feet > _step || normal.Y <= 0f)) return false;

        lift = LiftOver(edge, _radius);
        return true;
    }

    private readonly bool IsGround(in Triangle triangle, out float lift)
    {
        lift = 0f;
        if (MathF.Abs(Vector3.Dot(_bottom - triangle.A, triangle.Normal)) >= _radius) return false;

        var nearest = Distances.OnTriangle(_bottom, triangle);
        var way = _bottom - nearest;
        var distance = way.Length();
        if (distance >= _radius) return false;

        var face = triangle.Normal;
        if (distance < 1e-5f)
        {
            lift = _radius / MathF.Max(MathF.Abs(face.Y), 0.01f);
            return MathF.Abs(face.Y) >= _walkable;
        }

        var normal = way / distance;
        if (MathF.Abs(Vector3.Dot(normal, face)) > 0.9999f)
        {
            lift = (_radius - distance) / MathF.Max(normal.Y, 0.01f);
            return normal.Y >= _walkable;
        }

        if (normal.Y < _walkable && (MathF.Abs(face.Y) < _walkable || nearest.Y - _feet > _step || normal.Y <= 0f)) return false;

        lift = LiftOver(nearest, _radius);
        return true;
    }

    private readonly float LiftOver(Vector3 point, float reach) =>
        point.Y + MathF.Sqrt(MathF.Max(0f, reach * reach - Vectors.HorizontalDistanceSquared(point, _bottom))) - _bottom.Y;

    /// <summary>Whether the capsule stands in something that is no ground, with the way out.</summary>
    private readonly bool IsWall(int primitive, out Vector3 normal, out float depth)
    {
        var (collider, triangle) = _geometry.Primitives[primitive];
        bool isInside, canBeGround;
        if (triangle >= 0)
        {
            isInside = IsInFace(_geometry.Triangles[triangle], out normal, out depth, out canBeGround);
        }
        else
        {
            ref readonly var shape = ref _geometry.Colliders[collider].Shape;
            isInside = shape.Kind == ShapeKind.Box
                ? IsInBox(shape, out normal, out depth, out canBeGround)
                : IsInRound(shape, out normal, out depth, out canBeGround);
        }

        return isInside && !(canBeGround && IsGround(primitive, out _));
    }

    private readonly bool IsInFace(in Triangle face, out Vector3 normal, out float depth, out bool canBeGround)
    {
        (normal, depth, canBeGround) = (default, 0f, false);
        // Wholly on one side, as it mostly is of the ground.
        var low = Vector3.Dot(_bottom - face.A, face.Normal);
        var high = low + _core * face.Normal.Y;
        if (MathF.Min(low, high) >= _radius - Touch || MathF.Max(low, high) <= Touch - _radius) return false;

        // A floor stops nobody who is above it: a step too high has a side of its own.
        if (MathF.Abs(face.Normal.Y) >= _walkable && low * face.Normal.Y > 0f) return false;

        if (Distances.SegmentToTriangle(_bottom, Top, face, out var on, out var nearest) >= Through)
            return IsNearer(on, nearest, _radius, out normal, out depth, out canBeGround);

        // Back to the side on which the middle of the capsule is.
        var middle = (_bottom + Top) * 0.5f - nearest;
        normal = Vector3.Dot(face.Normal, middle) < 0f ? -face.Normal : face.Normal;
        (depth, canBeGround) = (_radius, true);
        return true;
    }

    private readonly bool IsInBox(in ColliderShape box, out Vector3 normal, out float depth, out bool canBeGround)
    {
        (normal, depth, canBeGround) = (default, 0f, false);
        var low = box.ToLocal(_bottom);
        var high = box.ToLocal(Top);
        var gap = Vector3.Max(Vector3.Min(low, high), -Vector3.Max(low, high)) - box.HalfExtents;
        if (MathF.Max(gap.X, MathF.Max(gap.Y, gap.Z)) >= _radius - Touch) return false;

        var squared = Distances.SegmentToBox(low, high, box.HalfExtents, out var share);
        var local = low + (high - low) * share;
        if (squared >= Through)
        {
            var nearest = box.ToOuter(Vector3.Clamp(local, -box.HalfExtents, box.HalfExtents));
            return IsNearer(OnAxis(share), nearest, _radius, out normal, out depth, out canBeGround);
        }

        normal = NearestFace(box, local, out var exit);
        (depth, canBeGround) = (exit + _radius, true);
        return true;
    }

    private readonly bool IsInRound(in ColliderShape round, out Vector3 normal, out float depth, out bool canBeGround)
    {
        Distances.SegmentToSegment(_bottom, Top, round.End0, round.End1, out var share, out var other);
        var nearest = Vector3.Lerp(round.End0, round.End1, other);
        return IsNearer(OnAxis(share), nearest, _radius + round.Radius, out normal, out depth, out canBeGround);
    }

    /// <summary>Whether the two are nearer than touching, with the way apart.</summary>
    /// <param name="on">The place on the capsule's axis that is nearest to the other shape.</param>
    /// <param name="nearest">The other shape's nearest place.</param>
    /// <param name="reach">The distance at which the two touch.</param>
    private readonly bool IsNearer(
        Vector3 on, Vector3 nearest, float reach, out Vector3 normal, out float depth, out bool canBeGround)
    {
        var way = on - nearest;
        var distance = way.Length();
        normal = distance > 1e-5f ? way / distance : Vector3.UnitX;
        depth = reach - distance;
        canBeGround = on.Y <= _bottom.Y + 1e-4f;
        return depth > Touch;
    }

    private readonly Vector3 OnAxis(float share) => _bottom + new Vector3(0f, _core * share, 0f);

    private static Vector3 NearestFace(in ColliderShape box, Vector3 local, out float exit)
    {
        exit = float.MaxValue;
        var normal = Vector3.UnitY;
        for (var axis = 0; axis < 3; axis++)
        {
            var side = local[axis] < 0f ? -1f : 1f;
            var face = (axis == 0 ? box.X : axis == 1 ? box.Y : box.Z) * side;
            var way = box.HalfExtents[axis] - MathF.Abs(local[axis]);
            // Down leads into the ground, and out of the world.
            if (way < exit && face.Y > -0.7f) (normal, exit) = (face, way);
        }

        return normal;
    }
}
