/*
 * Turns a creature's weapon settings into a list of named effects and puts single ones on the
 * stage. Of gives the pairs of kind and prefab name, and a caller passes each name back to Spawn,
 * which loads, places and plays it and sets its end.
 */
using System.Numerics;
using Engine;
using Tharn.Content;

namespace Client.Tools;

internal enum WeaponFxKind
{
    Bullet,
    Shot,
    Mine,
    Laser,
    Hit,
}

/// <summary>The effects of a creature's weapon, as benchmarks show them.</summary>
internal static class WeaponFx
{
    private static readonly Vector3 Middle = new(0, 5, 0);

    /// <summary>
    /// Settings missing at any step give an empty list, and empty paths are dropped. Hits that
    /// share a prefab stay separate entries, so it spawns once for each.
    /// </summary>
    public static IEnumerable<(WeaponFxKind Kind, string Name)> Of(TharnSettings tharn)
    {
        if (tharn.TharnWeaponSettings?.FxSettings is not { } fx) return [];
        // Only the bare file name is kept, as Spawn adds the extension itself: "Fx/Shot.prefab"
        // becomes "Shot".
        return new[]
        {
            (WeaponFxKind.Bullet, fx.Bullet), (WeaponFxKind.Shot, fx.Shot), (WeaponFxKind.Mine, fx.Mine), (WeaponFxKind.Laser, fx.Laser),
            (WeaponFxKind.Hit, fx.Hits.Bounce), (WeaponFxKind.Hit, fx.Hits.Tharn), (WeaponFxKind.Hit, fx.Hits.Geometry),
            (WeaponFxKind.Hit, fx.Hits.Nothing), (WeaponFxKind.Hit, fx.Hits.Tower),
        }.Where(static effect => effect.Item2.Length > 0)
        .Select(static effect => (effect.Item1, Path.GetFileNameWithoutExtension(effect.Item2)));
    }

    /// <param name="seconds">How long it stays.</param>
    public static void Spawn(string name, bool isBullet, SceneObject stage, float seconds)
    {
        // An effect whose prefab is not found is skipped.
        if (BenchmarkService.Resources.GetPrefabSync(name + ".prefab", stage) is not { } template) return;
        var place = Middle + (RandomPlaces.InBall(Runtime.Current.Random) * 10);
        var effect = template.Instantiate(place, Quaternion.Identity, stage.Transform);
        effect.Active = true;
        foreach (var particles in effect.GetComponentsInChildren<ParticleSystem>()) particles.Play();
        if (isBullet) effect.AddComponent<BenchmarkProjectile>();
        effect.Destroy(seconds);
    }
}
