using Engine.Navigation;

namespace Tharn.Net.Bots;

/// <summary>The ways over one map, for the bots of one match. The offset is where that map lies in the navigation, which may hold several.</summary>
public sealed class BotNavigation(NavigationWorld navigation, Vector3 offset = default) : IBotNavigation
{
    private const float SnapDistance = 20;

    private readonly NavigationPath _path = new();

    public PathStatus FindPath(Vector3 from, Vector3 to, int areaMask, List<Vector3> corners)
    {
        if (!navigation.SamplePosition(from + offset, SnapDistance, areaMask, out var start)
            || !navigation.SamplePosition(to + offset, SnapDistance, areaMask, out var end)
            || !navigation.CalculatePath(start, end, areaMask, _path)) return PathStatus.Invalid;
        foreach (var corner in _path.Corners) corners.Add(corner - offset);
        return (PathStatus)_path.Status;
    }
}
