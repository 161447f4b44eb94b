using Engine;

namespace Client.Lobby;

/// <summary>
/// Keeps the stage apart from scenes that stay loaded beside it: it has a layer of its own, and only its own lamps and air light it.
/// </summary>
public sealed class Profile3DViewRenderSettings : Component
{
    /// <summary>The stage's camera sees nothing else.</summary>
    [Authored]
    private int _layer = 19;

    /// <summary>Metres.</summary>
    [Authored]
    private float _shadowDistance = 100;

    /// <summary>Metres, while only a weapon is seen: the shorter, the finer.</summary>
    [Authored]
    private float _weaponShadowDistance = 10;

    private readonly List<Component> _disabled = [];
    private float? _oldShadowDistance;

    public void Apply(SceneObject root)
    {
        foreach (var renderer in root.GetComponentsInChildren<Renderer>(true)) renderer.SceneObject.Layer = _layer;
        TurnOff(Runtime.Tracked<Light>());
        TurnOff(Runtime.Tracked<Atmosphere>());
        foreach (var component in _disabled) component.Enabled = false;
        if (Runtime.Graphics.Pipeline is null) return;
        _oldShadowDistance ??= GGXRenderSettings.ShadowDistance;
        GGXRenderSettings.ShadowDistance = _shadowDistance;
    }

    /// <summary>Shadows reach as far as the camera looks.</summary>
    public void FitShadows(bool showOnlyWeapon)
    {
        if (_oldShadowDistance is not null) GGXRenderSettings.ShadowDistance = showOnlyWeapon ? _weaponShadowDistance : _shadowDistance;
    }

    public void Restore()
    {
        foreach (var component in _disabled)
        {
            if (component.IsAlive()) component.Enabled = true;
        }

        _disabled.Clear();
        if (_oldShadowDistance is { } old) GGXRenderSettings.ShadowDistance = old;
        _oldShadowDistance = null;
    }

    private void TurnOff<T>(ReadOnlySpan<T> all) where T : Component
    {
        foreach (var component in all)
        {
            if (component.SceneObject.Scene != SceneObject.Scene) _disabled.Add(component);
        }
    }
}
