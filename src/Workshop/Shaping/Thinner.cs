/*
 * Reduces a triangle mesh by merging the two ends of an edge, cheapest edge first, until few
 * enough triangles are left or no candidate remains. The constructor sums up planes at each
 * vertex, adds planes for open borders and queues every edge; Thin then feeds the queue to Try,
 * and Collect packs what survived. Queue entries are never taken out when a vertex changes: they
 * carry version numbers, and Try drops those that are out of date. Corners, vertex lists, quadrics
 * and versions must change together in Try, since the checks for the next collapse read them all.
 */
using System.Runtime.InteropServices;

namespace Workshop;

/// <summary>
/// Thins a shape to the triangles it deserves by collapsing the edges whose loss shows least (quadric error). Flat places give
/// theirs up first; <c>care</c> above 1 keeps more at a place that people look at, such as a face.
/// </summary>
public sealed class Thinner
{
    private readonly Vector3[] _points;
    private readonly int[] _corners;
    private readonly Quadric[] _quadrics;
    /// <summary>
    /// For each vertex, the triangles that use it, each named by the index of its first corner in
    /// _corners. An empty list means that the vertex is gone.
    /// </summary>
    private readonly List<int>[] _around;
    /// <summary>
    /// Raised whenever a vertex takes in another. Versions only rise, so the sum for two vertices
    /// matches a queued one only if neither has changed.
    /// </summary>
    private readonly int[] _versions;
    private readonly bool[] _isSeam;

    /// <summary>
    /// How many triangles each edge has. Its ends are one number: the lower one times the count of points, and the other.
    /// </summary>
    private readonly Dictionary<long, int> _edges;
    private readonly PriorityQueue<Collapse, float> _queue;
    private readonly List<int> _ring = [];
    /// <summary>
    /// A vertex is in the current set if its mark equals _mark; raising _mark empties the set
    /// without clearing the array.
    /// </summary>
    private readonly int[] _marks;
    private int _mark;
    private int _alive;

    private Thinner(Shape source, Func<Vector3, float>? care, Predicate<Vector3>? seam)
    {
        _points = [.. source.Points];
        _corners = [.. source.Triangles];
        _quadrics = new Quadric[_points.Length];
        _versions = new int[_points.Length];
        _marks = new int[_points.Length];
        _edges = new Dictionary<long, int>(_corners.Length / 2);
        _isSeam = new bool[_points.Length];
        _around = new List<int>[_points.Length];
        for (var index = 0; index < _around.Length; index++) _around[index] = new List<int>(8);
        // The order counts: borders show only once every triangle has been counted, and the costs
        // in Offer need the finished planes and seam flags.
        for (var triangle = 0; triangle < _corners.Length; triangle += 3) Register(triangle, care);
        HoldBorders(seam);
        _queue = new PriorityQueue<Collapse, float>(_edges.Count);
        // The lower end comes back by division, the other as the remainder. Collapses don't update
        // _edges; new edges reach the queue through Try.
        foreach (var edge in _edges.Keys) Offer((int)(edge / _points.Length), (int)(edge % _points.Length));
        _alive = _corners.Length / 3;
    }

    /// <param name="source">The fine shape.</param>
    /// <param name="triangles">How many may be left.</param>
    /// <param name="care">How much a place deserves.</param>
    /// <param name="seam">Where the open border stays exactly as it is, so that another piece fits to it.</param>
    /// <exception cref="DescriptionException">The shape reaches places that can't be; thinning it would never end.</exception>
    public static Shape Thin(Shape source, int triangles, Func<Vector3, float>? care = null, Predicate<Vector3>? seam = null)
    {
        if (source.Points.Exists(point => !float.IsFinite(point.LengthSquared())))
            throw new DescriptionException("These measures make a shape with corners that lie nowhere.");
        // The result can keep more triangles than asked for if the queue runs dry, and can fall
        // below the number, as one collapse may take two at once.
        var thinner = new Thinner(source, care, seam);
        while (thinner._alive > triangles && thinner._queue.TryDequeue(out var collapse, out _)) thinner.Try(collapse);
        return thinner.Collect();
    }

    private void Register(int triangle, Func<Vector3, float>? care)
    {
        var first = _points[_corners[triangle]];
        var normal = Vector3.Cross(_points[_corners[triangle + 1]] - first, _points[_corners[triangle + 2]] - first);
        // The cross product is as long as twice the area, so large triangles weigh more. One
        // without area adds an empty plane but is still registered, which keeps the edge counts
        // right.
        var area = normal.Length();
        var plane = area > 0 ? Quadric.Plane(normal / area, first, area * (care?.Invoke(first) ?? 1)) : default;
        for (var k = 0; k < 3; k++)
        {
            var (u, v) = (_corners[triangle + k], _corners[triangle + ((k + 1) % 3)]);
            _quadrics[u].Add(plane);
            _around[u].Add(triangle);
            // Both directions of an edge give one key: with 100 points, 7 to 3 and 3 to 7 are both
            // 307. The product is taken as long because it can outgrow an int.
            CollectionsMarshal.GetValueRefOrAddDefault(_edges, ((long)Math.Min(u, v) * _points.Length) + Math.Max(u, v), out _)++;
        }
    }

    /// <summary>An open border must not shrink: planes that stand on its edges hold it.</summary>
    private void HoldBorders(Predicate<Vector3>? seam)
    {
        foreach (var (ends, uses) in _edges)
        {
            if (uses != 1) continue;
            var (u, v) = ((int)(ends / _points.Length), (int)(ends % _points.Length));
            // Only ends of border edges can become seams, even where the predicate accepts other
            // places.
            if (seam is not null) (_isSeam[u], _isSeam[v]) = (_isSeam[u] || seam(_points[u]), _isSeam[v] || seam(_points[v]));
            var triangle = _around[u].First(candidate => Has(candidate, v));
            var corner = _points[_corners[triangle]];
            var face = Vector3.Cross(_points[_corners[triangle + 1]] - corner, _points[_corners[triangle + 2]] - corner);
            var edge = _points[v] - _points[u];
            // Square to both the edge and the face, so the plane contains the edge and stands
            // upright on the triangle. Sliding along the border costs nothing, leaving it does.
            var normal = Vector3.Cross(edge, face);
            // A triangle without area has no direction, and normalizing zero would put NaN into
            // the quadrics.
            if (normal.LengthSquared() == 0) continue;
            var plane = Quadric.Plane(Vector3.Normalize(normal), _points[u], edge.LengthSquared() * 12);
            _quadrics[u].Add(plane);
            _quadrics[v].Add(plane);
        }
    }

    private bool Has(int triangle, int vertex) =>
        _corners[triangle] == vertex || _corners[triangle + 1] == vertex || _corners[triangle + 2] == vertex;

    private void Offer(int u, int v)
    {
        // Merging two seam vertices would lose one of them, so such an edge is never queued.
        if (_isSeam[u] && _isSeam[v]) return;
        // A copy of the struct, so the sum leaves the vertex's own quadric alone.
        var quadric = _quadrics[u];
        quadric.Add(_quadrics[v]);
        var length = (_points[u] - _points[v]).LengthSquared();
        var middle = (_points[u] + _points[v]) / 2;
        var best = middle;
        // Nearly flat places can put the minimum far away, so it counts only within one edge
        // length of the middle. Both sides are squared: for an edge of 2, a minimum 1.9 away
        // passes with 3.61 < 4.
        if (quadric.Minimum(out var minimum) && (minimum - middle).LengthSquared() < length) best = minimum;
        else if (quadric.Error(_points[u]) < quadric.Error(best)) best = _points[u];
        else if (quadric.Error(_points[v]) < quadric.Error(best)) best = _points[v];
        if (_isSeam[u] || _isSeam[v]) best = _points[_isSeam[u] ? u : v];
        // The small length term keeps flat ground from turning into slivers.
        _queue.Enqueue(new Collapse(u, v, _versions[u] + _versions[v], best), (float)quadric.Error(best) + (1e-7f * length));
    }

    private void Try(Collapse collapse)
    {
        var (u, v, versions, at) = collapse;
        // The lists are checked too because the vertex that vanished keeps its old version.
        if (_around[u].Count == 0 || _around[v].Count == 0 || _versions[u] + _versions[v] != versions) return;
        // Neighbours may have moved since the offer, so the shape is checked now. A refused edge
        // returns only if one of its ends takes in another vertex.
        if (!Fits(u, v, at) || !Fits(v, u, at) || WouldPinch(u, v)) return;

        foreach (var triangle in _around[v])
        {
            if (Has(triangle, u))
            {
                for (var k = 0; k < 3; k++)
                {
                    // The list of v is being walked and must not change here; it is cleared after
                    // the loop.
                    if (_corners[triangle + k] != v) _around[_corners[triangle + k]].Remove(triangle);
                }

                _corners[triangle] = _corners[triangle + 1] = _corners[triangle + 2] = -1;
                _alive--;
                continue;
            }

            for (var k = 0; k < 3; k++)
            {
                if (_corners[triangle + k] == v) _corners[triangle + k] = u;
            }

            _around[u].Add(triangle);
        }

        _around[v].Clear();
        // The survivor carries the planes of all it has taken in, so errors are measured against
        // the first surface and don't creep.
        _quadrics[u].Add(_quadrics[v]);
        _isSeam[u] |= _isSeam[v];
        _points[u] = at;
        // Must come before the offers below, which store this version; raised later, it would make
        // them stale at once.
        _versions[u]++;
        CollectRing(u);
        foreach (var neighbour in _ring) Offer(u, neighbour);
    }

    /// <summary>The neighbours, each once. They are marked too.</summary>
    private void CollectRing(int vertex)
    {
        _ring.Clear();
        _marks[vertex] = ++_mark;
        foreach (var triangle in _around[vertex])
        {
            for (var k = 0; k < 3; k++)
            {
                var corner = _corners[triangle + k];
                if (_marks[corner] == _mark) continue;
                _marks[corner] = _mark;
                _ring.Add(corner);
            }
        }
    }

    /// <summary>Two vertices may share only the neighbours that stand across their common triangles.</summary>
    private bool WouldPinch(int u, int v)
    {
        CollectRing(u);
        var (shared, common) = (0, 0);
        foreach (var triangle in _around[v])
        {
            if (Has(triangle, u)) shared++;
            for (var k = 0; k < 3; k++)
            {
                var corner = _corners[triangle + k];
                if (corner == u || corner == v || _marks[corner] != _mark) continue;
                // Unmarked so that a neighbour found in several triangles counts once.
                _marks[corner] = 0;
                common++;
            }
        }

        // Inside a surface an edge has two triangles and two common neighbours. A third common
        // neighbour would make 3 against 2, and the collapse would press separate parts of the
        // surface together.
        return common != shared;
    }

    /// <summary>No triangle around the moved vertex may turn over.</summary>
    private bool Fits(int moved, int other, Vector3 to)
    {
        foreach (var triangle in _around[moved])
        {
            // A triangle with both ends vanishes in the collapse, so its turn doesn't matter.
            if (Has(triangle, other)) continue;
            var (a, b, c) = (_corners[triangle], _corners[triangle + 1], _corners[triangle + 2]);
            var before = Vector3.Cross(_points[b] - _points[a], _points[c] - _points[a]);
            var (pointA, pointB, pointC) = (a == moved ? to : _points[a], b == moved ? to : _points[b], c == moved ? to : _points[c]);
            var after = Vector3.Cross(pointB - pointA, pointC - pointA);
            // Stricter than turning over: a cosine up to 0.25, a turn of about 75 degrees or more,
            // is refused. A triangle without area gives 0 <= 0 and is refused as well.
            if (Vector3.Dot(before, after) <= 0.25f * before.Length() * after.Length()) return false;
        }

        return true;
    }

    private Shape Collect()
    {
        var result = new Shape();
        // New numbers are given at first use, so points that no living triangle needs drop out.
        var names = new int[_points.Length];
        Array.Fill(names, -1);
        foreach (var corner in _corners)
        {
            if (corner < 0) continue;
            if (names[corner] < 0)
            {
                names[corner] = result.Points.Count;
                result.Points.Add(_points[corner]);
            }

            result.Triangles.Add(names[corner]);
        }

        return result;
    }

    private readonly record struct Collapse(int U, int V, int Versions, Vector3 At);
}
