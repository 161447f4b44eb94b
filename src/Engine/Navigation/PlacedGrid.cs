/*
 * Answers walking questions on one map: the nearest allowed cell, the way back to allowed ground,
 * a path, and whether a straight walk is possible. World positions lose the offset on the way in
 * and get it back on the way out; the grid itself knows only local ones. FindPath first tries the
 * straight line, then searches cell by cell and lets AddCorners drop the cells that a straight
 * walk can skip. The searches share one set of buffers per thread, and AddCorners reads the
 * parents that Search left there, so no other search may begin between the two.
 */
using System.Numerics;

namespace Engine.Navigation;

/// <summary>One map at its offset, with its links: here paths are searched, first cell by cell, then pulled straight.</summary>
internal sealed class PlacedGrid(NavigationGrid grid, Vector3 offset)
{
    private const float Diagonal = 1.41421356f;

    /// <summary>
    /// From a cell to the cells its links lead to, one way only; a two-way link is two entries.
    /// Searches read this without a lock, so it has to be filled before they start.
    /// </summary>
    private readonly Dictionary<int, List<int>> _links = [];

    /// <summary>
    /// Each thread starts with null here, hence the creation on first use. Maps on the same thread
    /// share the buffers, and Begin makes them large enough for the grid at hand.
    /// </summary>
    [ThreadStatic]
    private static SearchBuffers? _buffers;

    public NavigationGrid Grid => grid;

    public void AddLink(int from, int to)
    {
        if (!_links.TryGetValue(from, out var ends)) _links.Add(from, ends = []);

        ends.Add(to);
    }

    /// <summary>The cell with the nearest allowed point, or -1. Shrinks the distance to that point's.</summary>
    public int FindNearest(Vector3 position, ref float maxDistance, int areaMask, out Vector3 nearest) =>
        FindNearest(position, ref maxDistance, areaMask, -1, 0, out nearest);

    public Vector3 GetPosition(int cell) => grid.GetPosition(cell) + offset;

    /// <summary>The first cell of these areas that is reached over any ground, or -1.</summary>
    public int FindWayBack(int start, int areaMask)
    {
        var buffers = _buffers ??= new SearchBuffers();
        buffers.Begin(grid.CellCount);
        buffers.Reach(start, -1, 0f, 0f);
        while (buffers.TryTake(out var cell, out var cost))
        {
            // With no estimate of the rest, cells come out in order of their cost from the start,
            // so the first allowed one is the nearest on foot. That can be the start itself, at
            // cost 0.
            if ((grid.GetArea(cell) & areaMask) != 0) return cell;
            for (var direction = 0; direction < 8; direction++)
            {
                var next = grid.GetNeighbour(cell, direction);
                var reached = cost + (direction < 4 ? 1f : Diagonal);
                if (next >= 0 && buffers.IsBetter(next, reached)) buffers.Reach(next, cell, reached, 0f);
            }
        }

        return -1;
    }

    public void FindPath(int start, Vector3 from, int end, Vector3 to, int areaMask, NavigationPath path)
    {
        // Start and end must already be allowed by the mask, as CalculatePath ensures; a mask that
        // matches no class would give -1, which is no index.
        var size = grid.GetSmallestClass(areaMask);
        path.Status = NavigationPathStatus.Complete;
        // A link can join two islands, so with links only the search itself can tell whether the
        // end is reachable.
        if (_links.Count == 0 && grid.Islands[size][start] != grid.Islands[size][end])
        {
            // No need to search what can't be found: go to the nearest place on this side.
            var anywhere = float.MaxValue;
            end = FindNearest(to, ref anywhere, areaMask, size, grid.Islands[size][start], out to);
            path.Status = NavigationPathStatus.Partial;
        }

        path.Corners.Add(from);
        if (!IsStraight(start, from, end, to, areaMask))
        {
            var buffers = _buffers ??= new SearchBuffers();
            var reached = Search(buffers, start, end, areaMask);
            if (reached != end)
            {
                path.Status = NavigationPathStatus.Partial;
                to = GetPosition(reached);
            }

            AddCorners(buffers, start, from, reached, to, areaMask, path.Corners);
        }

        path.Corners.Add(to);
    }

    private int FindNearest(Vector3 position, ref float maxDistance, int areaMask, int size, int island, out Vector3 nearest)
    {
        var local = position - offset;
        nearest = default;
        var best = -1;
        if (!Vectors.IsFinite(local) || grid.CellCount == 0) return best;

        var (x, z) = grid.GetColumn(local);
        // From outside the map the search starts at its border, with the distance to it as the least possible.
        var (startX, startZ) = (Math.Clamp(x, 0, grid.Width - 1), Math.Clamp(z, 0, grid.Depth - 1));
        // The square of a huge distance such as float.MaxValue would overflow to infinity.
        var bestSquared = maxDistance < 1e18f ? maxDistance * maxDistance : float.MaxValue;
        for (var ring = 0; ring <= Math.Max(grid.Width, grid.Depth); ring++)
        {
            var least = (ring - 1) * grid.CellSize;
            // Cells in this ring are at least this far away. With cells of 0.5 and a limit of 1,
            // ring 3 (least 1) is still searched, and ring 4 (least 1.5) ends the loop.
            if (ring > 1 && least * least > bestSquared) break;

            for (var dz = -ring; dz <= ring; dz++)
            {
                var isEdge = Math.Abs(dz) == ring;
                // The first and last row of a ring are walked in full, the rows between only at
                // their two ends; ring 0 is a single cell.
                for (var dx = -ring; dx <= ring; dx += isEdge ? 1 : ring * 2)
                {
                    if ((uint)(startX + dx) < (uint)grid.Width && (uint)(startZ + dz) < (uint)grid.Depth)
                        Try(startX + dx, startZ + dz, ref nearest);
                }
            }
        }

        if (best >= 0)
        {
            maxDistance = MathF.Sqrt(bestSquared);
            nearest += offset;
        }

        return best;

        void Try(int column, int row, ref Vector3 nearestPoint)
        {
            var index = row * grid.Width + column;
            for (var cell = grid.ColumnStarts[index]; cell < grid.ColumnStarts[index + 1]; cell++)
            {
                if ((grid.GetArea(cell) & areaMask) == 0 || (size >= 0 && grid.Islands[size][cell] != island)) continue;

                // Within its own cell a point stays where it is.
                var middle = grid.GetPosition(cell);
                var point = column == x && row == z ? local with { Y = middle.Y } : middle;
                var squared = Vector3.DistanceSquared(point, local);
                // A point exactly at the limit counts as long as nothing is found yet; among
                // equally near ones the first stays.
                if (squared <= bestSquared && (squared < bestSquared || best < 0))
                {
                    bestSquared = squared;
                    best = cell;
                    nearestPoint = point;
                }
            }
        }
    }

    /// <summary>Answers the end, or the cell nearest to it that can be reached.</summary>
    private int Search(SearchBuffers buffers, int start, int end, int areaMask)
    {
        buffers.Begin(grid.CellCount);
        buffers.Reach(start, -1, 0f, Estimate(start, end));
        var nearest = start;
        var nearestRest = float.MaxValue;
        while (buffers.TryTake(out var cell, out var cost))
        {
            // Tested when the cell is taken, not when it is first reached, because a cheaper way
            // to it may turn up in between.
            if (cell == end) return end;

            var rest = Estimate(cell, end);
            if (rest < nearestRest)
            {
                nearestRest = rest;
                nearest = cell;
            }

            for (var direction = 0; direction < 8; direction++)
            {
                var next = grid.GetNeighbour(cell, direction);
                if (next >= 0) Try(next, direction < 4 ? 1f : Diagonal);
            }

            if (_links.Count > 0 && _links.TryGetValue(cell, out var ends))
            {
                // A link costs one step more than the estimate between its ends, so it never
                // undercuts the estimate.
                foreach (var next in ends) Try(next, 1f + Estimate(cell, next));
            }

            void Try(int next, float step)
            {
                if (buffers.IsBetter(next, cost + step) && (grid.GetArea(next) & areaMask) != 0)
                    buffers.Reach(next, cell, cost + step, Estimate(next, end));
            }
        }

        return nearest;
    }

    /// <summary>Steps on an empty grid.</summary>
    private float Estimate(int from, int to)
    {
        ref readonly var a = ref grid.Cells[from];
        ref readonly var b = ref grid.Cells[to];
        var x = Math.Abs(a.X - b.X);
        var z = Math.Abs(a.Z - b.Z);
        // Diagonal steps cover the shorter side, straight ones the remainder: 5 columns by 2 rows
        // give 5 + 0.414 * 2, about 5.83.
        return x > z ? x + (Diagonal - 1f) * z : z + (Diagonal - 1f) * x;
    }

    /// <summary>Keeps only the cells at which the straight way from the last corner would end.</summary>
    private void AddCorners(SearchBuffers buffers, int start, Vector3 from, int end, Vector3 to, int areaMask, List<Vector3> corners)
    {
        var cells = buffers.Trace(end);
        var anchor = start;
        var anchorPoint = from;
        for (var i = 1; i < cells.Count; i++)
        {
            var isLast = i == cells.Count - 1;
            // Where the way goes straight on, the next cell is in sight whenever this one is.
            if (!isLast && IsSameStep(cells[i - 1], cells[i], cells[i + 1])) continue;

            var point = isLast ? to : grid.GetPosition(cells[i]) + offset;
            if (IsStraight(anchor, anchorPoint, cells[i], point, areaMask)) continue;

            // The last cell that was in sight lies between the turns.
            var seen = cells.IndexOf(anchor) + 1;
            // The cell after the anchor is accepted unchecked, which guarantees progress and keeps
            // the far end of a link. If cells 2 to 5 are in sight of cell 0 and 6 is not, 5
            // becomes the corner and the outer loop goes on at 6.
            for (var next = seen + 1; next < i; next++)
            {
                if (!IsStraight(anchor, anchorPoint, cells[next], grid.GetPosition(cells[next]) + offset, areaMask)) break;

                seen = next;
            }

            anchor = cells[seen];
            anchorPoint = grid.GetPosition(anchor) + offset;
            corners.Add(anchorPoint);
            i = seen;
        }
    }

    private bool IsSameStep(int before, int at, int after)
    {
        ref readonly var a = ref grid.Cells[before];
        ref readonly var b = ref grid.Cells[at];
        ref readonly var c = ref grid.Cells[after];
        // Steps longer than one cell come from links and never count as going straight on.
        return b.X - a.X == c.X - b.X && b.Z - a.Z == c.Z - b.Z && Math.Abs(b.X - a.X) <= 1 && Math.Abs(b.Z - a.Z) <= 1;
    }

    /// <summary>
    /// Whether one can walk in a straight line: every cell that the line crosses has to be allowed and linked to the last.
    /// </summary>
    public bool IsStraight(int start, Vector3 from, int end, Vector3 to, int areaMask)
    {
        var x = (from.X - offset.X - grid.Corner.X) / grid.CellSize;
        var z = (from.Z - offset.Z - grid.Corner.Y) / grid.CellSize;
        var wayX = (to.X - from.X) / grid.CellSize;
        var wayZ = (to.Z - from.Z) / grid.CellSize;
        var stepX = wayX < 0f ? -1 : 1;
        var stepZ = wayZ < 0f ? -1 : 1;
        ref readonly var first = ref grid.Cells[start];
        ref readonly var last = ref grid.Cells[end];
        // The share of the way at which the line meets the next border in x. From x 2.5 in column
        // 2 with 4 cells to go, that is 0.5 / 4 = 0.125, then 0.25 more for each further border.
        var nextX = wayX == 0f ? float.MaxValue : (first.X + (stepX > 0 ? 1 : 0) - x) / wayX;
        var nextZ = wayZ == 0f ? float.MaxValue : (first.Z + (stepZ > 0 ? 1 : 0) - z) / wayZ;
        // The number of borders between the two columns fixes the number of steps, so rounding
        // can't make the loop run past the end.
        var left = Math.Abs(last.X - first.X) + Math.Abs(last.Z - first.Z);
        var cell = start;
        while (left-- > 0)
        {
            int direction;
            if (nextX < nextZ)
            {
                nextX += 1f / MathF.Abs(wayX);
                direction = stepX > 0 ? 0 : 2;
            }
            else
            {
                nextZ += 1f / MathF.Abs(wayZ);
                direction = stepZ > 0 ? 1 : 3;
            }

            cell = grid.GetNeighbour(cell, direction);
            if (cell < 0 || (grid.GetArea(cell) & areaMask) == 0) return false;
        }

        // The right column is not enough: the walk may have arrived on another level, under a
        // bridge for instance.
        return cell == end;
    }
}
