using System.Numerics;
using Client.Effects;

namespace Client.Lobby;

/// <summary>The effects on one set of renderers of a creature outside a match; knows which it was asked for last.</summary>
public sealed class VfxContext(VfxManager vfxManager, VfxRenderer vfxRenderer)
{
    private string _currentFx = "";

    public bool IsInitialized => vfxRenderer.IsInitialized;

    /// <param name="immediately">It is there at once, where it would fade in otherwise.</param>
    public void EnableEffect(string effect, bool immediately = false)
    {
        _currentFx = effect;
        vfxManager.EnableEffect(effect);
        if (immediately) vfxManager.SetProgress(effect, 1);
    }

    /// <inheritdoc cref="VfxManager.DisableEffect"/>
    public void DisableEffect(string effect, bool force) => vfxManager.DisableEffect(effect, force);

    /// <inheritdoc cref="VfxManager.DisableAllEffects"/>
    public void DisableAllEffects(bool force) => vfxManager.DisableAllEffects(force);

    /// <summary>Brings back the effect that was asked for last, or ends its way in. Nothing in the game needs that.</summary>
    public void RefreshEffect(bool immediately)
    {
        if (_currentFx.Length == 0) return;
        if (immediately) vfxManager.SetProgress(_currentFx, 1);
        else vfxManager.EnableEffect(_currentFx);
    }

    /// <summary>The renderers look as before. To go on, make another context.</summary>
    public void Cleanup()
    {
        vfxManager.Cleanup();
        vfxRenderer.Cleanup(restoreMaterials: true);
    }

    /// <inheritdoc cref="VfxRenderer.OverrideAmbient"/>
    public void OverrideAmbient(ReadOnlySpan<Vector3> probes) => vfxRenderer.OverrideAmbient(probes);
}
