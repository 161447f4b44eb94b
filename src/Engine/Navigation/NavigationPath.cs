using System.Numerics;

namespace Engine.Navigation;

public enum NavigationPathStatus
{
    Complete = 0,

    /// <summary>Leads as near to the goal as one can get.</summary>
    Partial = 1,
    Invalid = 2,
}

/// <summary>The answer of a path search; reuse it for the next one.</summary>
public sealed class NavigationPath
{
    /// <summary>From start to end, with a straight way between each two.</summary>
    public List<Vector3> Corners { get; } = new(256);

    public NavigationPathStatus Status { get; internal set; } = NavigationPathStatus.Invalid;
}
