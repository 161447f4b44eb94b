using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>What effect views ask of the content: which effects a creature has, and their templates.</summary>
public interface IFxProvider
{
    WeaponFxSettings? GetWeaponFx(int tharnId);

    AbilityFxSettings? GetAbilityFx(int tharnId);

    EffectFxSettings? GetEffectFx(int tharnId);

    FactionFxSettings? GetFactionFx(int tharnId);

    /// <summary>By its file name; loaded once, and kept for the match. Null where it can't be loaded.</summary>
    SceneObject? GetCommonPrefabFx(string name);

    /// <summary>The component of a template, by the file name that the settings hold. Null for an empty name.</summary>
    T? Find<T>(string? name)
        where T : Component;
}

/// <inheritdoc/>
public sealed class FxProvider : IFxProvider, IDisposable
{
    private readonly ITharnDb _tharnDb;
    private readonly IResourceProvider _resources;
    private readonly SceneObject _referrer = new("FxResourcesReferer");
    private readonly Dictionary<string, SceneObject?> _templates = [];

    public FxProvider(ITharnDb tharnDb, IResourceProvider resources)
    {
        (_tharnDb, _resources) = (tharnDb, resources);
        _referrer.KeepAcrossScenes();
    }

    public WeaponFxSettings? GetWeaponFx(int tharnId) => _tharnDb.GetWeaponFx(tharnId);

    public AbilityFxSettings? GetAbilityFx(int tharnId) => _tharnDb.GetAbilityFx(tharnId);

    public EffectFxSettings? GetEffectFx(int tharnId) => _tharnDb.GetEffectFx(tharnId);

    public FactionFxSettings? GetFactionFx(int tharnId) => _tharnDb.GetFactionFx(tharnId);

    public SceneObject? GetCommonPrefabFx(string name)
    {
        if (!_templates.TryGetValue(name, out var template)) _templates.Add(name, template = _resources.GetPrefabSync(name, _referrer));
        return template.IsAlive() ? template : null;
    }

    public T? Find<T>(string? name)
        where T : Component => string.IsNullOrEmpty(name) ? null : GetCommonPrefabFx(name)?.GetComponent<T>();

    public void Dispose()
    {
        if (!_referrer.IsDestroyed) _referrer.Destroy();
        _resources.UnloadUnused();
    }
}
