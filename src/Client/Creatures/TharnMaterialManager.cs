using Client.Effects;
using Engine;
using Tharn.Sim.Physics.Objects;

namespace Client.Creatures;

/// <summary>
/// How a creature's skin looks: the colour of its side, its arrival and its end, the outline of a target, a veil while it hides, and the
/// flash of a hit. Sits on the body or below it.
/// </summary>
public sealed class TharnMaterialManager : Component, ITharnMaterials
{
    private const string DeathFx = "Death";
    private const string FriendSpawnFx = "FriendSpawn";
    private const string EnemySpawnFx = "EnemySpawn";
    private const string FriendTargetOutlineFx = "FriendTargetOutline";
    private const string EnemyTargetOutlineFx = "EnemyTargetOutline";
    private const string FriendInvisibleFx = "FriendInvisible";
    private const string EnemyInvisibleFx = "EnemyInvisible";

    /// <summary>What the lens keeps free of the followed creature, in its heights.</summary>
    private const float LensShare = 0.3f;

    private const string VfxDatabasePath = "Vfx/Vfx_Db";

    private static readonly int TeamColorId = NameId.Of("_TeamColor");
    private static readonly int ClearingShareId = NameId.Of("_ClearingShare");
    private static readonly int HitId = NameId.Of("_Hit");

    /// <summary>At most one body is shown as the target.</summary>
    [ThreadStatic]
    private static TharnMaterialManager? _lastSelectedManager;

    private TharnBody? _rootBody;
    private VfxManager? _vfxManager;
    private VfxRenderer? _vfxRenderer;
    private bool _isAlly;
    private bool _isPlayer;
    private bool _isSelected;
    private bool _isInvisible;

    [Authored, Names(Named.Sound)]
    private string _spawnSound = "";

    [Authored]
    private SkinnedMeshRenderer? _bodyRenderer;

    [Authored]
    private SkinnedMeshRenderer? _bakedWeapons = null;

    private float _wayShare;

    public SkinnedMeshRenderer? BakedWeapons => _bakedWeapons;

    public bool IsVisibleInCamera => _bodyRenderer is { IsVisible: true };

    private ReadOnlySpan<Renderer> Renderers => _vfxRenderer is null ? [] : _vfxRenderer.Renderers;

    public SkinnedMeshRenderer? GetMainRenderer() => _bodyRenderer;

    public void SetIsPlayer(bool isPlayer)
    {
        _isPlayer = isPlayer;
        ShowSide();
    }

    public void SetIsAlly(bool isAlly)
    {
        _isAlly = isAlly;
        ShowSide();
    }

    /// <summary>From 0 to 1: glows white-hot where it was wounded.</summary>
    public void SetHit(float strength) => _vfxRenderer?.SetFloat(HitId, strength);

    /// <summary>Weapons came or went.</summary>
    public void RenderersChanged()
    {
        if (_vfxRenderer is null) return;
        _vfxRenderer.Cleanup(false);
        _vfxRenderer.Initialize(CollectAllRenderers(), true);
        _wayShare = -1;
    }

    public void ChangeBodyRenderer(Mesh? mesh, Material? material)
    {
        // The body's template brings its own skin; armour without a look of its own leaves it on.
        if (_bodyRenderer is null || (mesh is null && material is null)) return;
        if (mesh is not null && material is not null)
        {
            if (_bodyRenderer.Mesh == mesh
                && _bodyRenderer.SharedMaterial?.Name.StartsWith(material.Name, StringComparison.Ordinal) == true)
            {
                return;
            }
            _bodyRenderer.Mesh = mesh;
            _bodyRenderer.SharedMaterial = material;
            RenderersChanged();
            return;
        }

        _bodyRenderer.Mesh = mesh ?? _bodyRenderer.Mesh;
        if (material is not null) _bodyRenderer.SharedMaterial = material;
    }

    public void PlaySpawnFx(float spawnProgress)
    {
        PlayEffect(_isAlly || _isPlayer ? FriendSpawnFx : EnemySpawnFx, spawnProgress);
        if (_isPlayer && _spawnSound.Length > 0) Runtime.Sound.PlayOnce(_spawnSound, _rootBody?.Root.Position ?? Transform.Position);
    }

    /// <summary>Answers the seconds after which the body is gone.</summary>
    public float PlayDeathFx()
    {
        // Nobody aims at the dead, and a veil that ended later would take the shader with it by which the body vanishes.
        Reset();
        PlayEffect(DeathFx, 0);
        return _vfxManager?.GetEffectDuration(DeathFx) ?? 0;
    }

    public void PlayEffect(string fx, float startProgress) => _vfxManager?.PlayEffect(fx, startProgress);

    public void EnableEffect(string fx) => _vfxManager?.EnableEffect(fx);

    public void DisableEffect(string fx) => _vfxManager?.DisableEffect(fx, false);

    public void SetEffect(string fx, bool isEnabled)
    {
        if (isEnabled) EnableEffect(fx);
        else DisableEffect(fx);
    }

    public void SetTharnAsSelection(bool isSelected)
    {
        if (_isSelected == isSelected) return;
        _isSelected = isSelected;
        if (isSelected)
        {
            if (_lastSelectedManager != this && _lastSelectedManager.IsAlive()) _lastSelectedManager.SetTharnAsSelection(false);
            _lastSelectedManager = this;
        }
        else if (_lastSelectedManager == this)
        {
            _lastSelectedManager = null;
        }

        SetEffect(_isAlly ? FriendTargetOutlineFx : EnemyTargetOutlineFx, isSelected);
    }

    public void SetTharnInvisible(bool isInvisible)
    {
        if (_isInvisible == isInvisible) return;
        _isInvisible = isInvisible;
        SetEffect(_isAlly || _isPlayer ? FriendInvisibleFx : EnemyInvisibleFx, isInvisible);
        // A shadow without a body would give it away.
        foreach (var renderer in Renderers) renderer.CastsShadows = !isInvisible;
    }

    /// <summary>Dissolves where it comes between the camera and the creature that the camera follows.</summary>
    /// <param name="share">Of the way between the two; 0 for the followed creature, of which nobody should see the inside.</param>
    public void SetGivesWay(float share)
    {
        if (_wayShare == share) return;
        _wayShare = share;
        var metres = LensShare * (_bodyRenderer?.Mesh?.Max.Y ?? 0);
        _vfxRenderer?.SetFloat(ClearingShareId, share > 0 ? share : -metres);
        // More than the whole way takes in what lies beyond it.
        var within = share > 1 ? float.MaxValue : share > 0 ? 0 : metres;
        foreach (var renderer in Renderers) (renderer.GivesWay, renderer.GivesWayWithin) = (true, within);
    }

    /// <summary>Shows no more of the life that is over.</summary>
    public void Reset()
    {
        SetTharnAsSelection(false);
        SetTharnInvisible(false);
        SetHit(0);
        _vfxManager?.EndAllEffects();
    }

    public void Cleanup()
    {
        _vfxManager?.Cleanup();
        _vfxRenderer?.Cleanup(true);
    }

    /// <summary>Only the first time: a body that is switched off behind a scope keeps its effects.</summary>
    protected override void OnEnabled()
    {
        if (_vfxManager is not null) return;
        _rootBody = GetComponentInParent<TharnBody>(true);
        _bodyRenderer ??= (_rootBody?.SceneObject ?? SceneObject).GetComponentInChildren<SkinnedMeshRenderer>(true);
        if (Runtime.Content?.LoadResource<VfxDatabase>(VfxDatabasePath) is not { } database) return;
        _vfxRenderer ??= GetComponent<VfxRenderer>() ?? AddComponent<VfxRenderer>();
        _vfxManager = GetComponent<VfxManager>() ?? AddComponent<VfxManager>();
        _vfxRenderer.Initialize(CollectAllRenderers(), true);
        _vfxManager.Initialize(database, _vfxRenderer);
        _vfxManager.DisableAllEffects(true);
        ShowSide();
    }

    protected override void OnDestroyed() => Cleanup();

    private void ShowSide() => _vfxRenderer?.SetColor(TeamColorId, SideColors.Paint(_isAlly || _isPlayer));

    private Renderer[] CollectAllRenderers()
    {
        var renderers = new List<Renderer>();
        foreach (var bone in _rootBody?.GunBones ?? [])
        {
            if (bone is null) continue;
            foreach (var renderer in bone.GetComponentsInChildren<MeshRenderer>())
            {
                if (renderer != _bodyRenderer && !renderers.Contains(renderer)) renderers.Add(renderer);
            }
        }

        if (_bodyRenderer is not null) renderers.Add(_bodyRenderer);
        // Antlers of glass are drawn apart from the body, and must vanish with it.
        foreach (var renderer in _rootBody?.GetComponent<ModelInstance>()?.Renderers ?? [])
        {
            if (!renderers.Contains(renderer)) renderers.Add(renderer);
        }

        return [.. renderers];
    }
}
