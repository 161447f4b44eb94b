using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

/// <summary>A class of characters that walk alike, with the bit that marks the cells where it is the largest that fits.</summary>
/// <param name="Shape">Has room for all of them.</param>
/// <param name="SlimRadius">Of the slimmest, which an edge stops that the others roll over. 0 where all are alike.</param>
public readonly record struct NavigationAgent(int Area, CharacterShape Shape, float SlimRadius = 0f)
{
    internal CharacterShape Slimmest => SlimRadius > 0f ? Shape with { Radius = SlimRadius } : Shape;
}

/// <summary>
/// Finds out where characters can walk by letting them stand in every cell: so a path never leads where the movement of
/// <see cref="PhysicsWorld.Move"/> would push them aside.
/// </summary>
public sealed class NavigationBaker
{
    private const int MaxLevels = 15;

    /// <summary>As a part of a step: nobody stumbles over less.</summary>
    private const float EvenGround = 0.2f;

    private readonly StaticGeometry _geometry;
    private readonly NavigationAgent[] _agents;
    private readonly int _layerMask;
    private readonly float _cellSize;
    private readonly Vector2 _corner;
    private readonly int _width;
    private readonly int _depth;
    private Vector3[] _entrances = [];

    private NavigationBaker(StaticGeometry geometry, NavigationAgent[] agents, int layerMask, float cellSize)
    {
        _geometry = geometry;
        _agents = agents;
        _layerMask = layerMask;
        _cellSize = cellSize;
        _width = Math.Clamp((int)MathF.Ceiling(geometry.Bounds.Size.X / cellSize), 0, short.MaxValue);
        _depth = Math.Clamp((int)MathF.Ceiling(geometry.Bounds.Size.Z / cellSize), 0, short.MaxValue);
        // What is left over lies on both sides alike: so even maps get even ways.
        var (low, high) = (geometry.Bounds.Min, geometry.Bounds.Max);
        _corner = (new Vector2(low.X + high.X, low.Z + high.Z) - (new Vector2(_width, _depth) * cellSize)) / 2;
    }

    /// <param name="geometry">The map.</param>
    /// <param name="agents">The classes of characters, the smallest first.</param>
    /// <param name="layerMask">The layers of ground and obstacles.</param>
    /// <param name="cellSize">At most the radius of the smallest class, or it may slip through thin walls.</param>
    /// <param name="smallestIsland">Regions with a smaller share of the largest one are left out: the tops of blocks, the insides of
    /// rocks.</param>
    /// <param name="entrances">Where characters come in. Regions without one are left out too: nobody gets to the top of a cliff.</param>
    public static NavigationGrid Bake(
        StaticGeometry geometry, ReadOnlySpan<NavigationAgent> agents, int layerMask, float cellSize = 1f, float smallestIsland = 0.02f,
        params ReadOnlySpan<Vector3> entrances) =>
        new NavigationBaker(geometry, agents.ToArray(), layerMask, cellSize) { _entrances = entrances.ToArray() }.Bake(smallestIsland);

    private NavigationGrid Bake(float smallestIsland)
    {
        var columns = new List<NavigationCell>[_width * _depth];
        Parallel.For(0, _depth, CreateWorld, (z, _, world) =>
        {
            for (var x = 0; x < _width; x++) columns[z * _width + x] = FindFloors(world, x, z);

            return world;
        }, _ => { });

        var starts = CountStarts(columns);
        var cells = columns.SelectMany(column => column).ToArray();
        Parallel.For(0, _depth, CreateWorld, (z, _, world) =>
        {
            for (var i = starts[z * _width]; i < starts[(z + 1) * _width]; i++)
            {
                // Each pair of neighbours once, from the cell before.
                for (var direction = 0; direction < 2; direction++) Link(world, cells, starts, i, direction);
            }

            return world;
        }, _ => { });

        LinkBack(cells, starts);
        LeaveClimbs(cells, starts);
        LinkCorners(cells, starts);
        return Finish(cells, starts, smallestIsland);
    }

    private PhysicsWorld CreateWorld()
    {
        var world = new PhysicsWorld();
        world.SetGeometry(_geometry);
        return world;
    }

    private static int[] CountStarts(List<NavigationCell>[] columns)
    {
        var starts = new int[columns.Length + 1];
        for (var i = 0; i < columns.Length; i++) starts[i + 1] = starts[i] + columns[i].Count;

        return starts;
    }

    private Vector3 At(in NavigationCell cell) =>
        new(_corner.X + (cell.X + 0.5f) * _cellSize, cell.Height, _corner.Y + (cell.Z + 0.5f) * _cellSize);

    private List<NavigationCell> FindFloors(PhysicsWorld world, int x, int z)
    {
        var floors = new List<NavigationCell>(1);
        var from = At(new NavigationCell { X = (short)x, Z = (short)z, Height = _geometry.Bounds.Max.Y + 1f });
        while (floors.Count < MaxLevels && world.Raycast(from, -Vector3.UnitY, 10000f, _layerMask, false, out var hit))
        {
            var size = FindLargest(world, hit.Point);
            if (size > 0) floors.Add(new NavigationCell { X = (short)x, Z = (short)z, Height = hit.Point.Y, Class = size - 1 });

            from.Y = hit.Point.Y - 0.05f;
        }

        return floors;
    }

    /// <summary>
    /// The number of classes that fit, from the smallest up: a large character may roll over an edge that stops a small one.
    /// </summary>
    private int FindLargest(PhysicsWorld world, Vector3 floor)
    {
        // Open ground all around the largest one has room for everybody.
        if (world.Fits(_agents[^1].Shape, _layerMask, floor, 0f, _agents[0].Shape.StepHeight * 0.5f)) return _agents.Length;

        // The tolerance is less than half a cell, or cells on both sides of a thin wall would touch.
        var size = 0;
        while (size < _agents.Length && world.Fits(_agents[size].Shape, _layerMask, floor, _cellSize * 0.4f)) size++;

        return size;
    }

    private void Link(PhysicsWorld world, NavigationCell[] cells, int[] starts, int from, int direction)
    {
        ref var cell = ref cells[from];
        var (x, z) = NavigationGrid.Directions[direction];
        if (cell.X + x >= _width || cell.Z + z >= _depth) return;

        var column = (cell.Z + z) * _width + cell.X + x;
        for (var to = starts[column]; to < starts[column + 1]; to++)
        {
            if (CanWalk(world, _agents[0].Slimmest, cell, cells[to]))
            {
                cell.Links |= (uint)(to - starts[column] + 1) << (direction * 4);
                return;
            }
        }
    }

    /// <summary>Where the ground is uneven it is tried out on foot, upwards.</summary>
    private bool CanWalk(PhysicsWorld world, in CharacterShape shape, in NavigationCell a, in NavigationCell b)
    {
        var height = MathF.Abs(a.Height - b.Height);
        if (height < shape.StepHeight * EvenGround) return true;

        if (height > shape.StepHeight + _cellSize * MathF.Tan(shape.SlopeLimit * Vectors.RadiansPerDegree)) return false;

        var (low, high) = a.Height < b.Height ? (At(a), At(b)) : (At(b), At(a));
        var feet = shape.Center - new Vector3(0f, MathF.Max(shape.Radius, shape.Height * 0.5f), 0f);
        var position = world.Move(shape, _layerMask, low - feet, new Vector3(0f, -0.01f, 0f)).Position;
        const int Strides = 4;
        for (var i = 0; i < Strides; i++)
        {
            var way = (high - low) with { Y = 0f } / Strides;
            position = world.Move(shape, _layerMask, position, way with { Y = -0.1f }).Position;
        }

        return Vectors.HorizontalDistanceSquared(position + feet, high) < 0.04f * _cellSize * _cellSize
            && MathF.Abs(position.Y + feet.Y - high.Y) < shape.Radius * 0.5f + 0.1f;
    }

    /// <summary>What the slimmest of a larger class can't climb is left to the smaller ones.</summary>
    private void LeaveClimbs(NavigationCell[] cells, int[] starts)
    {
        var classes = new int[cells.Length];
        Parallel.For(0, _depth, CreateWorld, (z, _, world) =>
        {
            for (var cell = starts[z * _width]; cell < starts[(z + 1) * _width]; cell++)
            {
                classes[cell] = cells[cell].Class;
                for (var direction = 0; direction < 4; direction++)
                {
                    var lower = Follow(cells, starts, cell, direction);
                    if (lower < 0 || cells[lower].Height >= cells[cell].Height) continue;
                    while (classes[cell] > 0 && classes[cell] <= cells[lower].Class
                        && !CanWalk(world, _agents[classes[cell]].Slimmest, cells[lower], cells[cell]))
                    {
                        classes[cell]--;
                    }
                }
            }

            return world;
        }, _ => { });

        for (var cell = 0; cell < cells.Length; cell++) cells[cell].Class = classes[cell];
    }

    private void LinkBack(NavigationCell[] cells, int[] starts)
    {
        for (var from = 0; from < cells.Length; from++)
        {
            for (var direction = 0; direction < 2; direction++)
            {
                var to = Follow(cells, starts, from, direction);
                if (to < 0) continue;

                // Two floors close above each other may lead to the same place. It leads back to the lower one, which keeps the way.
                var upper = Follow(cells, starts, to, direction + 2);
                if (upper >= 0) Unlink(cells, upper, direction);
                Unlink(cells, to, direction + 2);
                cells[to].Links |= (uint)LevelOf(cells, starts, from) << ((direction + 2) * 4);
            }
        }
    }

    private static void Unlink(NavigationCell[] cells, int cell, int direction) => cells[cell].Links &= ~(15u << (direction * 4));

    /// <summary>Across a corner only where both ways around it lead to the same cell.</summary>
    private void LinkCorners(NavigationCell[] cells, int[] starts)
    {
        for (var from = 0; from < cells.Length; from++)
        {
            for (var corner = 0; corner < 4; corner++)
            {
                var first = Follow(cells, starts, from, corner);
                var second = Follow(cells, starts, from, (corner + 1) % 4);
                if (first < 0 || second < 0) continue;

                var to = Follow(cells, starts, first, (corner + 1) % 4);
                if (to >= 0 && to == Follow(cells, starts, second, corner))
                    cells[from].Links |= (uint)LevelOf(cells, starts, to) << ((corner + 4) * 4);
            }
        }
    }

    private int Follow(NavigationCell[] cells, int[] starts, int from, int direction)
    {
        ref readonly var cell = ref cells[from];
        var level = (int)(cell.Links >> (direction * 4)) & 15;
        var (x, z) = NavigationGrid.Directions[direction];
        return level == 0 ? -1 : starts[(cell.Z + z) * _width + cell.X + x] + level - 1;
    }

    private int LevelOf(NavigationCell[] cells, int[] starts, int cell) => cell - starts[cells[cell].Z * _width + cells[cell].X] + 1;

    private NavigationGrid Finish(NavigationCell[] cells, int[] starts, float smallestIsland)
    {
        var areas = Array.ConvertAll(_agents, agent => agent.Area);
        var islands = new int[_agents.Length][];
        for (var size = 0; size < _agents.Length; size++)
        {
            islands[size] = FindIslands(cells, starts, size, out var sizes);
            var least = sizes.Count == 0 ? 0f : sizes.Max() * smallestIsland;
            if (size > 0)
            {
                LeaveToSmaller(cells, islands[size], size, sizes, least);
                continue;
            }

            var entered = FindEntered(cells, starts, islands[0]);
            var kept = Array.ConvertAll(islands[0], island => sizes[island] >= least && (entered.Count == 0 || entered.Contains(island)));
            if (kept.Contains(false))
            {
                (cells, starts) = Drop(cells, starts, kept);
                islands[0] = FindIslands(cells, starts, 0, out _);
            }
        }

        return new NavigationGrid(_corner, _cellSize, _width, _depth, starts, cells, areas, islands);
    }

    /// <summary>A pocket with room for a larger character that can't get there is no goal for it.</summary>
    private static void LeaveToSmaller(NavigationCell[] cells, int[] islands, int size, List<int> sizes, float least)
    {
        for (var cell = 0; cell < cells.Length; cell++)
        {
            if (islands[cell] >= 0 && sizes[islands[cell]] < least)
            {
                cells[cell].Class = size - 1;
                islands[cell] = -1;
            }
        }
    }

    private HashSet<int> FindEntered(NavigationCell[] cells, int[] starts, int[] islands)
    {
        var entered = new HashSet<int>();
        foreach (var entrance in _entrances)
        {
            var (x, z) = ((int)((entrance.X - _corner.X) / _cellSize), (int)((entrance.Z - _corner.Y) / _cellSize));
            if ((uint)x >= (uint)_width || (uint)z >= (uint)_depth) continue;

            for (var cell = starts[(z * _width) + x]; cell < starts[(z * _width) + x + 1]; cell++)
            {
                if (MathF.Abs(cells[cell].Height - entrance.Y) < 1.5f) entered.Add(islands[cell]);
            }
        }

        return entered;
    }

    /// <summary>Removes whole islands: what is left keeps its neighbours, only their levels move down.</summary>
    private (NavigationCell[] Cells, int[] Starts) Drop(NavigationCell[] cells, int[] starts, bool[] kept)
    {
        var newIndex = new int[cells.Length];
        var newStarts = new int[starts.Length];
        var count = 0;
        for (var column = 0; column + 1 < starts.Length; column++)
        {
            newStarts[column] = count;
            for (var i = starts[column]; i < starts[column + 1]; i++) newIndex[i] = kept[i] ? count++ : -1;
        }

        newStarts[^1] = count;
        var left = new NavigationCell[count];
        for (var i = 0; i < cells.Length; i++)
        {
            if (!kept[i]) continue;

            var cell = cells[i];
            var links = 0u;
            for (var direction = 0; direction < 8; direction++)
            {
                var to = Follow(cells, starts, i, direction);
                if (to >= 0) links |= (uint)(newIndex[to] - newStarts[cells[to].Z * _width + cells[to].X] + 1) << (direction * 4);
            }

            cell.Links = links;
            left[newIndex[i]] = cell;
        }

        return (left, newStarts);
    }

    private int[] FindIslands(NavigationCell[] cells, int[] starts, int size, out List<int> sizes)
    {
        var islands = new int[cells.Length];
        Array.Fill(islands, -1);
        sizes = [];
        var open = new Stack<int>();
        for (var first = 0; first < cells.Length; first++)
        {
            if (islands[first] >= 0 || cells[first].Class < size) continue;

            islands[first] = sizes.Count;
            open.Push(first);
            var count = 0;
            while (open.TryPop(out var cell))
            {
                count++;
                for (var direction = 0; direction < 4; direction++)
                {
                    var next = Follow(cells, starts, cell, direction);
                    if (next >= 0 && islands[next] < 0 && cells[next].Class >= size)
                    {
                        islands[next] = sizes.Count;
                        open.Push(next);
                    }
                }
            }

            sizes.Add(count);
        }

        return islands;
    }
}
