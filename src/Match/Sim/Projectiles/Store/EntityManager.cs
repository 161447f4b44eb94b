namespace Tharn.Common.Projectiles.Ecs;

/// <summary>Hands out projectile ids and knows which of them are alive.</summary>
public interface IEntityManager
{
    /// <summary>The number of entities destroyed so far: while it stands still, no table has rows of dead entities to look for.</summary>
    int GenerationVersion { get; }

    Entity Create();

    /// <summary>Its number is used again later, for another generation.</summary>
    void Destroy(Entity entity);

    bool IsAlive(Entity entity);
}

/// <inheritdoc/>
public sealed class EntityManager : IEntityManager
{
    /// <summary>So many freed indices always wait: reused at once, one index would soon run through its 256 generations.</summary>
    private const int MinimumFreeIndices = 5;

    /// <summary>More than fly at once in a crowded fight.</summary>
    private const int Room = 1024;

    private readonly Queue<int> _freeIndices = new(Room);

    /// <summary>The current generation of each index. Index 0 is never handed out; generation 255 keeps the invalid id 0 dead.</summary>
    private readonly List<byte> _generations = new(Room) { byte.MaxValue };

    private int _genVersion;

    public int GenerationVersion => _genVersion;

    public Entity Create()
    {
        if (_freeIndices.Count > MinimumFreeIndices)
        {
            var reused = _freeIndices.Dequeue();
            return Entity.From(reused, _generations[reused]);
        }

        _generations.Add(0);
        return Entity.From(_generations.Count - 1, 0);
    }

    public void Destroy(Entity entity)
    {
        // A second destroy would queue the index twice and later give two projectiles the same id.
        if (!IsAlive(entity)) return;

        _generations[entity.Index]++;
        _genVersion++;
        _freeIndices.Enqueue(entity.Index);
    }

    public bool IsAlive(Entity entity) => entity.Index < _generations.Count && _generations[entity.Index] == entity.Generation;
}
