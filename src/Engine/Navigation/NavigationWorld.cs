using System.Numerics;

namespace Engine.Navigation;

/// <summary>
/// All maps that paths are searched on, each at an offset of its own. Add maps and links first; from then on any thread may ask.
/// </summary>
public sealed class NavigationWorld
{
    private readonly List<PlacedGrid> _grids = [];

    /// <summary>The offset moves the map without turning it.</summary>
    public void Add(NavigationGrid grid, Vector3 offset) => _grids.Add(new PlacedGrid(grid, offset));

    public void Remove(NavigationGrid grid) => _grids.RemoveAll(placed => placed.Grid == grid);

    /// <summary>
    /// Lets characters go from one point to another where no walk leads, for instance down a ledge. False when one of the points has
    /// no walkable place near, or when they lie on different maps.
    /// </summary>
    public bool AddLink(Vector3 from, Vector3 to, bool isTwoWay, float maxDistance = 3f)
    {
        if (Find(from, maxDistance, -1, out _) is not { } start || Find(to, maxDistance, -1, out _) is not { } end
            || start.Grid != end.Grid)
        {
            return false;
        }

        start.Grid.AddLink(start.Cell, end.Cell);
        if (isTwoWay) start.Grid.AddLink(end.Cell, start.Cell);

        return true;
    }

    /// <summary>Adds the <see cref="NavigationLink"/>s of a template at an offset and answers how many found walkable ends.</summary>
    public int AddLinks(SceneObject template, Vector3 offset) => template.GetComponentsInChildren<NavigationLink>(true).Count(link =>
        link is { Start: not null, End: not null } && AddLink(link.Start.Position + offset, link.End.Position + offset, link.IsTwoWay));

    /// <summary>The nearest point where the areas of the mask can be walked.</summary>
    public bool SamplePosition(Vector3 position, float maxDistance, int areaMask, out Vector3 nearest) =>
        Find(position, maxDistance, areaMask, out nearest) is not null;

    /// <summary>
    /// Where somebody who was pushed off the areas of the mask comes back to them: the first such point on foot, not one behind a wall.
    /// </summary>
    public bool SampleWayBack(Vector3 position, float maxDistance, int areaMask, out Vector3 nearest)
    {
        if (Find(position, maxDistance, -1, out nearest) is not { } start) return false;
        var cell = start.Grid.FindWayBack(start.Cell, areaMask);
        if (cell < 0) return SamplePosition(position, maxDistance, areaMask, out nearest);
        if (cell != start.Cell) nearest = start.Grid.GetPosition(cell);
        return true;
    }

    /// <summary>False, and an invalid path, when one of the points is not walkable or lies on another map than the other.</summary>
    public bool CalculatePath(Vector3 from, Vector3 to, int areaMask, NavigationPath path)
    {
        path.Corners.Clear();
        path.Status = NavigationPathStatus.Invalid;
        if (Find(from, 1f, areaMask, out from) is not { } start || Find(to, 1f, areaMask, out to) is not { } end || start.Grid != end.Grid)
            return false;

        start.Grid.FindPath(start.Cell, from, end.Cell, to, areaMask, path);
        return path.Status != NavigationPathStatus.Invalid;
    }

    /// <summary>Whether one can walk from one point to the other without a turn. False when one of them is not walkable.</summary>
    public bool IsStraight(Vector3 from, Vector3 to, int areaMask) =>
        Find(from, 1f, areaMask, out from) is { } start && Find(to, 1f, areaMask, out to) is { } end && start.Grid == end.Grid
        && start.Grid.IsStraight(start.Cell, from, end.Cell, to, areaMask);

    private (PlacedGrid Grid, int Cell)? Find(Vector3 position, float maxDistance, int areaMask, out Vector3 nearest)
    {
        (PlacedGrid, int)? best = null;
        nearest = default;
        foreach (var placed in _grids)
        {
            var cell = placed.FindNearest(position, ref maxDistance, areaMask, out var point);
            if (cell >= 0)
            {
                best = (placed, cell);
                nearest = point;
            }
        }

        return best;
    }
}
