/*
 * Plays the content's effect prefabs on a moving body and lists those that allocate managed
 * memory. For each prefab two copies are reserved and played in turn by Play, which returns the
 * bytes its thread allocated; only the second count is judged.
 */
using System.Numerics;
using Client.Battle;
using Engine;
using Tharn.Content;

namespace Client.Tests.Effects;

/// <summary>Alone, since collections that other tests cause disturb the count of allocated bytes.</summary>
[Collection(nameof(FxPoolTests))]
[CollectionDefinition(nameof(FxPoolTests), DisableParallelization = true)]
public sealed class FxPoolTests : IDisposable
{
    private readonly Runtime _runtime = new() { IsDrawn = true };
    private readonly FxPool _pool = new(new SpeedUpTimeService());

    public void Dispose()
    {
        _pool.Dispose();
        _runtime.Dispose();
    }

    /// <summary>Two copies play, so that what the process does only once is over when the second has its first turn.</summary>
    [Fact]
    public void AReservedCopyOfAnyEffectPlaysOnARunningBodyWithoutAllocating()
    {
        var types = new TypeCatalog(typeof(FxPool).Assembly, typeof(GameDb).Assembly);
        var library = new ContentLibrary(types, FolderSource.FindAbove("content")) { HasPictures = false };
        _runtime.Content = library;
        var prefabs = library.Keys.Where(key => key.EndsWith(".prefab", StringComparison.Ordinal))
            .Select(key => library.Load<SceneObject>(key))
            .Where(template => template.GetComponent<FxParticleEffect>() is null)
            .Select(template => template.GetComponent<FxBehavior>()).OfType<FxBehavior>().ToList();
        // With too few prefabs found, the check for wasteful ones would pass while proving little.
        Assert.True(prefabs.Count > 40);

        var wasteful = prefabs.Where(prefab =>
        {
            _pool.Reserve(prefab, 2);
            // Both copies are taken before either plays, otherwise the second request could get
            // the copy that the first had just returned.
            var (first, second) = (_pool.Get(prefab), _pool.Get(prefab));
            Play(first);
            return Play(second) > 0;
        });

        Assert.Empty(wasteful.Select(prefab => prefab.Name).ToList());
    }

    private long Play(FxBehavior effect)
    {
        var bone = new SceneObject("Bone").Transform;
        var particles = effect.GetComponentsInChildren<ParticleSystem>(true);
        // The bone and the list of particle systems are made before this reading, so they don't
        // count. Returning the effect to the pool does.
        var before = GC.GetAllocatedBytesForCurrentThread();
        effect.SceneObject.SetFakeParent(bone);
        foreach (var system in particles) system.Play();
        // 240 frames of a sixtieth make four seconds, during which the body moves 60 units a
        // second.
        for (var frame = 0; frame < 240; frame++)
        {
            bone.Position += new Vector3(0, 0, 1);
            _runtime.Step(1 / 60.0);
        }

        _pool.Return(effect);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
