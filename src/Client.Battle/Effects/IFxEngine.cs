using System.Numerics;

namespace Client.Battle;

/// <summary>Spawns the short effects that a match needs by the hundred: hits, explosions, flashes.</summary>
public interface IFxEngine
{
    /// <summary>Answers a handle for <see cref="KillEffect"/>, or -1 where nothing was spawned.</summary>
    /// <param name="fx">The effect's index in the engine's list.</param>
    /// <param name="position">In the world.</param>
    /// <param name="rotation">Degrees.</param>
    int SpawnEffect(int fx, Vector3 position, Vector3 rotation);

    void KillEffect(int handle);
}
