namespace Client.Battle;

/// <summary>Whom the followed player sees, as of the last look twice a second.</summary>
public interface IVisibilityResolver
{
    /// <summary>With the camera's own eyes.</summary>
    bool IsDirectlyVisible(uint avatarId);

    /// <summary>Or with the eyes of a friend.</summary>
    bool IsIndirectlyVisible(uint avatarId);
}

public sealed class VisibilityManager : IVisibilityResolver
{
    private readonly List<uint> _directVisibility = new(12);
    private readonly List<uint> _indirectVisibility = new(12);

    public bool IsDirectlyVisible(uint avatarId) => _directVisibility.Contains(avatarId);

    public bool IsIndirectlyVisible(uint avatarId) => _indirectVisibility.Contains(avatarId);

    public void DirectlyVisible(uint avatarId) => _directVisibility.Add(avatarId);

    public void IndirectlyVisible(uint avatarId) => _indirectVisibility.Add(avatarId);

    public void Reset()
    {
        _directVisibility.Clear();
        _indirectVisibility.Clear();
    }
}
