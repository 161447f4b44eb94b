using Engine;
using Tharn.Common.Logger;

namespace Client.Effects;

/// <summary>Runs the material effects of one model: fades them in and out by name, or plays them once.</summary>
public sealed class VfxManager : Component
{
    private readonly List<VfxInstance> _effects = new(16);
    private readonly Dictionary<string, VfxInstance> _fxMap = new(16);
    private readonly List<string> _playMode = new(16);
    private string[] _allEffects = [];

    [Authored]
    private VfxDatabase? _vfxDb;

    [Authored]
    private VfxRenderer? _vfxRenderer;

    [Authored]
    private bool _autoInitialize = false;

    /// <summary>Once for each manager, or again after <see cref="Cleanup"/>.</summary>
    public void Initialize(VfxDatabase database, VfxRenderer renderer)
    {
        (_vfxDb, _vfxRenderer) = (database, renderer);
        _allEffects = Array.ConvertAll(database._effects, static settings => settings.Id);
        foreach (var settings in database._effects)
        {
            var instance = settings.CreateInstance();
            _effects.Add(instance);
            _fxMap[settings.Id] = instance;
            instance.SetState(VfxState.Disabled, renderer);
        }
    }

    /// <summary>Leaves the model as it was made, whatever was under way.</summary>
    public void Cleanup()
    {
        foreach (var effect in _effects)
        {
            // What plays once has no way out but its end, and what fades out may be half way.
            if (effect.State == VfxState.Enabled) effect.SetProgress(1, _vfxRenderer!);
            Disable(effect, force: true);
            if (effect.State == VfxState.FadeOut) effect.SetProgress(0, _vfxRenderer!);
        }

        _playMode.Clear();
        _effects.Clear();
        _fxMap.Clear();
    }

    public IReadOnlyList<string> GetAllEffects() => _allEffects;

    public VfxState GetEffectState(string id) => _fxMap.GetValueOrDefault(id)?.State ?? VfxState.Disabled;

    public float GetEffectProgress(string id) => _fxMap.GetValueOrDefault(id)?.Progress ?? 0;

    /// <summary>Seconds until it is fully there.</summary>
    public float GetEffectDuration(string id) => _fxMap.GetValueOrDefault(id)?.ScriptableSettings.FadeInTime ?? 0;

    public void EnableEffect(string id)
    {
        if (!_fxMap.TryGetValue(id, out var effect)) Log.Error("Can't find fx with id " + id);
        else if (effect.State is VfxState.Disabled or VfxState.FadeOut) effect.SetState(VfxState.FadeIn, _vfxRenderer!);
    }

    /// <summary>With force it is gone in the next frame.</summary>
    public void DisableEffect(string id, bool force)
    {
        if (_fxMap.TryGetValue(id, out var effect)) Disable(effect, force);
    }

    public void DisableAllEffects(bool force)
    {
        foreach (var effect in _effects) Disable(_fxMap[effect.ScriptableSettings.Id], force);
    }

    /// <summary>At once, so that whatever starts next finds the model as it was made.</summary>
    public void EndAllEffects()
    {
        _playMode.Clear();
        foreach (var effect in _effects)
        {
            if (effect.State != VfxState.Disabled) End(effect);
        }
    }

    /// <summary>Fades in and is over then. While it plays, it does not start anew.</summary>
    public void PlayEffect(string id, float startProgress)
    {
        if (_playMode.Contains(id)) return;
        EnableEffect(id);
        if (!_fxMap.TryGetValue(id, out var effect)) return;
        _playMode.Add(id);
        if (startProgress > 0) effect.SetProgress(startProgress, _vfxRenderer!);
    }

    public void SetProgress(string id, float progress)
    {
        if (_fxMap.TryGetValue(id, out var effect)) effect.SetProgress(progress, _vfxRenderer!);
    }

    protected override void OnEnabled()
    {
        // An object that goes on again has its effects still.
        if (!_autoInitialize || _vfxRenderer is null || _vfxDb is null || _effects.Count > 0) return;
        _vfxRenderer.Initialize();
        Initialize(_vfxDb, _vfxRenderer);
    }

    protected override void OnLateUpdate()
    {
        if (_vfxRenderer is null) return;
        for (var index = 0; index < _effects.Count; index++) Update(_effects[index], Clock.DeltaTime);
        _vfxRenderer.SubmitMaterialChanges();
    }

    protected override void OnDestroyed()
    {
        if (_autoInitialize) Cleanup();
    }

    private static float Step(float seconds, float length) => length <= 0 ? 1 : seconds / length;

    private static VfxAnimationClip? PlayClipOf(VfxInstance effect) => (effect.ScriptableSettings as VfxAnimation)?.PlayAnim;

    private void Disable(VfxInstance effect, bool force)
    {
        if (effect.State is VfxState.Disabled or VfxState.FadeOut) return;
        effect.SetState(VfxState.FadeOut, _vfxRenderer!);
        // One that can't be interrupted is not there yet.
        if (force && effect.State == VfxState.FadeOut) effect.SetProgress(0, _vfxRenderer!);
        _playMode.Remove(effect.ScriptableSettings.Id);
    }

    private void Update(VfxInstance effect, float seconds)
    {
        switch (effect.State)
        {
            case VfxState.FadeIn:
                FadeIn(effect, effect.Progress + Step(seconds, effect.ScriptableSettings.FadeInTime));
                break;
            case VfxState.Enabled when PlayClipOf(effect) is { } clip:
                var played = effect.Progress + Step(seconds, clip.Length);
                effect.SetProgress(played >= 1 && !clip.Looped ? 1 : played % 1, _vfxRenderer!);
                break;
            case VfxState.FadeOut:
                var left = effect.Progress - Step(seconds, effect.ScriptableSettings.FadeOutTime);
                if (left >= 0) effect.SetProgress(left, _vfxRenderer!);
                else End(effect);
                break;
        }
    }

    private void FadeIn(VfxInstance effect, float progress)
    {
        if (progress < 1)
        {
            effect.SetProgress(progress, _vfxRenderer!);
        }
        else if (_playMode.Remove(effect.ScriptableSettings.Id))
        {
            End(effect);
        }
        else
        {
            effect.SetProgress(1, _vfxRenderer!);
            effect.SetState(VfxState.Enabled, _vfxRenderer!);
            effect.SetProgress(PlayClipOf(effect) is null ? 1 : 0, _vfxRenderer!);
        }
    }

    private void End(VfxInstance effect)
    {
        // First to the end of its clip, which may be one that can't be interrupted.
        effect.SetProgress(effect.State == VfxState.FadeOut ? 0 : 1, _vfxRenderer!);
        effect.SetState(VfxState.Disabled, _vfxRenderer!);
        effect.SetProgress(0, _vfxRenderer!);
    }
}
