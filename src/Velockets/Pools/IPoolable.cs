namespace Velockets.Pools;

/// <summary>An object that a <see cref="Pool{T}"/> can hand out again.</summary>
public interface IPoolable
{
    /// <summary>Forgets everything that belongs to the last user.</summary>
    void Strip();
}
