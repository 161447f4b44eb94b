using System.Numerics;

namespace Engine.Physics;

/// <summary>
/// The part of a map that never moves, under one tree of bounds. Immutable, so that all matches on a map share it; what a match
/// changes (a wall that breaks, a layer) its own <see cref="PhysicsWorld"/> remembers. Made by <see cref="StaticGeometryBuilder"/>.
/// </summary>
public sealed class StaticGeometry
{
    public static readonly StaticGeometry Empty = new([], [], []);

    private const int LeafSize = 4;
    private const int BinCount = 12;

    private readonly Node[] _nodes;

    internal readonly StaticCollider[] Colliders;
    internal readonly Triangle[] Triangles;
    internal readonly Primitive[] Primitives;

    internal StaticGeometry(StaticCollider[] colliders, Triangle[] triangles, Primitive[] primitives)
    {
        Colliders = colliders;
        Triangles = triangles;
        Primitives = primitives;
        var bounds = new Bounds[primitives.Length];
        Bounds = primitives.Length == 0 ? default : Bounds.Empty;
        for (var i = 0; i < primitives.Length; i++)
        {
            var primitive = primitives[i];
            bounds[i] = primitive.Triangle >= 0 ? triangles[primitive.Triangle].Bounds : colliders[primitive.Collider].Shape.Bounds;
            Bounds = Bounds.Include(bounds[i]);
        }

        var nodes = new List<Node>(primitives.Length);
        if (primitives.Length > 0) Split(nodes, bounds, 0, primitives.Length);

        _nodes = [.. nodes];
    }

    public int ColliderCount => Colliders.Length;

    public Bounds Bounds { get; }

    /// <summary>Calls the visitor for every primitive whose surroundings the box touches.</summary>
    internal void Visit<T>(in Bounds box, ref T visitor) where T : IPrimitiveVisitor, allows ref struct
    {
        if (_nodes.Length == 0) return;

        Span<int> stack = stackalloc int[64];
        var depth = 0;
        stack[depth++] = 0;
        while (depth > 0)
        {
            var index = stack[--depth];
            ref readonly var node = ref _nodes[index];
            if (!node.Touches(box)) continue;

            if (node.Count == 0)
            {
                stack[depth++] = node.First;
                stack[depth++] = index + 1;
                continue;
            }

            for (var i = 0; i < node.Count; i++) visitor.Visit(node.First + i);
        }
    }

    /// <summary>Calls the visitor for every primitive that a ray with a radius may hit, near ones first as far as the tree knows.</summary>
    internal void VisitRay<T>(Vector3 origin, Vector3 direction, float radius, ref T visitor) where T : IRayVisitor, allows ref struct
    {
        if (_nodes.Length == 0) return;

        var inverse = new Vector3(
            ColliderShape.Inverse(direction.X), ColliderShape.Inverse(direction.Y), ColliderShape.Inverse(direction.Z));
        var extra = new Vector3(radius);
        Span<int> stack = stackalloc int[64];
        Span<float> distances = stackalloc float[64];
        var depth = 0;
        distances[0] = _nodes[0].Enter(origin, inverse, extra);
        stack[depth++] = 0;
        while (depth > 0)
        {
            var index = stack[--depth];
            if (distances[depth] > visitor.MaxDistance) continue;

            ref readonly var node = ref _nodes[index];
            if (node.Count > 0)
            {
                for (var i = 0; i < node.Count; i++) visitor.Visit(node.First + i);

                continue;
            }

            var near = index + 1;
            var far = node.First;
            var nearDistance = _nodes[near].Enter(origin, inverse, extra);
            var farDistance = _nodes[far].Enter(origin, inverse, extra);
            if (farDistance < nearDistance)
            {
                (near, far) = (far, near);
                (nearDistance, farDistance) = (farDistance, nearDistance);
            }

            if (farDistance <= visitor.MaxDistance)
            {
                distances[depth] = farDistance;
                stack[depth++] = far;
            }

            if (nearDistance <= visitor.MaxDistance)
            {
                distances[depth] = nearDistance;
                stack[depth++] = near;
            }
        }
    }

    private void Split(List<Node> nodes, Bounds[] bounds, int first, int count)
    {
        var all = Bounds.Empty;
        var centers = Bounds.Empty;
        for (var i = first; i < first + count; i++)
        {
            all = all.Include(bounds[i]);
            centers = centers.Include(bounds[i].Center);
        }

        var index = nodes.Count;
        nodes.Add(new Node(all.Min, all.Max, first, count));
        if (count <= LeafSize) return;

        var size = centers.Size;
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        var middle = BestSplit(bounds, first, count, axis, centers.Min[axis], size[axis]);
        Split(nodes, bounds, first, middle - first);
        nodes[index] = new Node(all.Min, all.Max, nodes.Count, 0);
        Split(nodes, bounds, middle, first + count - middle);
    }

    /// <summary>Parts the range where the two halves promise the least work, and returns where the second one starts.</summary>
    private int BestSplit(Bounds[] bounds, int first, int count, int axis, float start, float size)
    {
        if (size > 1e-5f)
        {
            Span<int> counts = stackalloc int[BinCount];
            var boxes = new Bounds[BinCount];
            Array.Fill(boxes, Bounds.Empty);
            for (var i = first; i < first + count; i++)
            {
                var bin = Bin(bounds[i]);
                counts[bin]++;
                boxes[bin] = boxes[bin].Include(bounds[i]);
            }

            var best = float.MaxValue;
            var bestBin = 0;
            for (var split = 1; split < BinCount; split++)
            {
                var cost = Cost(counts, boxes, 0, split) + Cost(counts, boxes, split, BinCount);
                if (cost < best)
                {
                    best = cost;
                    bestBin = split;
                }
            }

            var middle = first;
            for (var i = first; i < first + count; i++)
            {
                if (Bin(bounds[i]) >= bestBin) continue;

                (bounds[i], bounds[middle]) = (bounds[middle], bounds[i]);
                (Primitives[i], Primitives[middle]) = (Primitives[middle], Primitives[i]);
                middle++;
            }

            if (middle > first && middle < first + count) return middle;
        }

        return first + count / 2;

        int Bin(in Bounds box) => Math.Clamp((int)((box.Center[axis] - start) / size * BinCount), 0, BinCount - 1);

        static float Cost(ReadOnlySpan<int> counts, Bounds[] boxes, int from, int to)
        {
            var sum = 0;
            var box = Bounds.Empty;
            for (var i = from; i < to; i++)
            {
                if (counts[i] > 0)
                {
                    sum += counts[i];
                    box = box.Include(boxes[i]);
                }
            }

            if (sum == 0) return 0f;

            var size = box.Size;
            return sum * (size.X * size.Y + size.Y * size.Z + size.Z * size.X);
        }
    }

    /// <summary>A leaf holds a range of primitives; the children of any other node are the next one and the one at First.</summary>
    private readonly record struct Node(Vector3 Min, Vector3 Max, int First, int Count)
    {
        public bool Touches(in Bounds box) =>
            Min.X <= box.Max.X && Max.X >= box.Min.X
            && Min.Y <= box.Max.Y && Max.Y >= box.Min.Y
            && Min.Z <= box.Max.Z && Max.Z >= box.Min.Z;

        /// <summary>How far along the ray the box begins; the largest number for a miss.</summary>
        public float Enter(Vector3 origin, Vector3 inverse, Vector3 extra)
        {
            var a = (Min - extra - origin) * inverse;
            var b = (Max + extra - origin) * inverse;
            var near = Vector3.Min(a, b);
            var far = Vector3.Max(a, b);
            var enter = MathF.Max(0f, MathF.Max(near.X, MathF.Max(near.Y, near.Z)));
            var leave = MathF.Min(far.X, MathF.Min(far.Y, far.Z));
            return enter <= leave ? enter : float.MaxValue;
        }
    }
}

/// <summary>One authored collider of a map: a shape, or a mesh whose triangles stand elsewhere.</summary>
internal readonly struct StaticCollider(in ColliderShape shape, int layer, bool isTrigger)
{
    public readonly ColliderShape Shape = shape;
    public readonly int Layer = layer;
    public readonly bool IsTrigger = isTrigger;
}

/// <summary>What the tree sorts: a whole shape, or one triangle of a mesh. Triangle is -1 for a shape.</summary>
internal readonly record struct Primitive(int Collider, int Triangle);

internal interface IPrimitiveVisitor
{
    void Visit(int primitive);
}

internal interface IRayVisitor : IPrimitiveVisitor
{
    /// <summary>May shrink while the ray runs; nothing farther away is visited.</summary>
    float MaxDistance { get; }
}
