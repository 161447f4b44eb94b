using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>An effect that follows a creature, and fits the parts that have a <see cref="BodyFit"/> to it.</summary>
public abstract class WornFxBehavior : TimedDisposeFxBehavior
{
    private List<BodyFit> _parts = [];

    /// <param name="spawnPlace">The body.</param>
    /// <param name="boneName">Empty for the body itself.</param>
    public void PutOn(IFxSpawnPlace spawnPlace, string boneName)
    {
        SceneObject.SetFakeParent(boneName.Length == 0 ? spawnPlace.Root : spawnPlace.GetByBone(boneName));
        if (spawnPlace is not TharnBody body) return;
        foreach (var part in _parts) part.Fit(body);
    }

    protected override void OnCreated() => _parts = SceneObject.GetComponentsInChildren<BodyFit>(true);
}
