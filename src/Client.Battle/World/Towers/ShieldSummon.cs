using System.Numerics;
using Client.Effects;
using Engine;
using Engine.Physics;
using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>A called shield as players see it: fades with its health and lights up when it is hit.</summary>
public sealed class ShieldSummon : SummonBody
{
    private readonly int _shieldColorShaderId = NameId.Of("_FresnelColor");
    private SphereCollider? _sphere;
    private VfxRenderer? _shieldRenderer;
    private VfxAnimationClip? _currentAnimation;
    private Vector4 _currentColor = Vector4.One;
    private float _animationTimer;
    private float _hitTimer;
    private float _lastHealth;
    private bool _isEnding;

    [Authored]
    private SceneObject? _friendShield = null;

    [Authored]
    private SceneObject? _enemyShield = null;

    /// <summary>Across, at scale 1.</summary>
    [Authored]
    private float _defaultSize = 4;

    [Authored]
    private float _minimalAlpha = 0.3f;

    [Authored]
    private float _hitAlpha = 0.3f;

    /// <summary>Seconds.</summary>
    [Authored]
    private float _hitTimeout = 0.2f;

    [Authored]
    private VfxAnimationClip? _vfxSpawnAnimation = null;

    [Authored]
    private VfxAnimationClip? _vfxDeathAnimation = null;

    public override void InitView(GameState state, uint clientId, uint summonId, Summon summon)
    {
        var isFriend = state.WorldState.TeamRef[summonId]?.TeamId == state.WorldState.TeamRef[clientId]?.TeamId;
        if ((isFriend ? _friendShield : _enemyShield) is not { } shield) return;
        shield.Active = true;
        if (state.RuleBook.SummonShieldRules[summon.RulesId] is { } rules)
            shield.Transform.LocalScale = new Vector3(2 * rules.Radius / _defaultSize);
        _shieldRenderer = shield.GetComponentInChildren<VfxRenderer>(true);
        if (_shieldRenderer is not null)
        {
            var color = _shieldRenderer.Renderers is [{ SharedMaterial: { } material }, ..]
                ? material.Properties.GetVector(_shieldColorShaderId)
                : Vector4.One;
            _currentColor = color with { W = 1 };
        }

        if (_vfxDeathAnimation is not null) DeathDuration = _vfxDeathAnimation.Length;
        (_lastHealth, _hitTimer) = (1, 0);
        Play(_vfxSpawnAnimation);
    }

    public override void UpdateView(GameState state, uint summonId)
    {
        base.UpdateView(state, summonId);
        if (state.WorldState.Health[summonId] is not { } row)
        {
            Log.Error("Can't find health for summon shield");
            return;
        }

        var health = row.MaxHealth > 0 ? row.CurrentHealth / row.MaxHealth : 0;
        if (_lastHealth > health) _hitTimer = _hitTimeout;
        _lastHealth = health;
        Advance();
        _hitTimer -= Clock.DeltaTime;
        var alpha = (_hitAlpha * MathF.Max(_hitTimer / _hitTimeout, 0)) + _minimalAlpha + (Math.Clamp(health, 0, 1) * (1 - _minimalAlpha));
        _shieldRenderer?.SetVector(_shieldColorShaderId, _currentColor with { W = alpha });
        _shieldRenderer?.SubmitMaterialChanges();
    }

    public override void KillView()
    {
        _isEnding = _vfxDeathAnimation is not null;
        if (_isEnding) Play(_vfxDeathAnimation);
        else HideShields();
    }

    public override void UpdateBody(GameState state, uint summonId, Summon summon)
    {
        base.UpdateBody(state, summonId, summon);
        if (_sphere is not null && state.RuleBook.SummonShieldRules[summon.RulesId] is { } rules) _sphere.Radius = rules.Radius;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _sphere = Collider as SphereCollider;
        foreach (var shield in GetComponentsInChildren<VfxRenderer>(true)) shield.Initialize();
    }

    /// <summary>Nobody updates it any more while it ends.</summary>
    protected override void OnUpdate()
    {
        if (!_isEnding) return;
        Advance();
        _shieldRenderer?.SubmitMaterialChanges();
        if (_currentAnimation is null) HideShields();
    }

    protected override void OnDisabled() => HideShields();

    private void HideShields()
    {
        _isEnding = false;
        if (_friendShield is not null) _friendShield.Active = false;
        if (_enemyShield is not null) _enemyShield.Active = false;
    }

    private void Play(VfxAnimationClip? clip) => (_currentAnimation, _animationTimer) = (clip, 0);

    private void Advance()
    {
        if (_currentAnimation is not { } clip || _shieldRenderer is null) return;
        var share = clip.Length > 0 ? _animationTimer / clip.Length : 2;
        _animationTimer += Clock.DeltaTime;
        clip.Evaluate(_shieldRenderer, MathF.Min(share, 1));
        if (share > 1) _currentAnimation = null;
    }
}
