/*
 * Draws a ground sector by writing angle, radius and colour into one property set and handing that
 * to up to three renderers. The updater below owns a single copy of the template, made in its
 * Init, and switches it on and off instead of making a new one. While the sector is shown, each
 * ShowSector call writes its shape and place again.
 */
using System.Numerics;
using Engine;
using Tharn.Common.WorldState;

namespace Client.Battle;

/// <summary>A sector on the ground that shows where an ability reaches.</summary>
public sealed class SectorView : Component
{
    private static readonly int SectorAngleId = NameId.Of("_SectorAngle");
    private static readonly int SectorColorId = NameId.Of("_SectorProjectionColor");
    private static readonly int MaxRadiusId = NameId.Of("_SectorMaxRadius");

    private PropertySet _matBlock = new();
    /// <summary>
    /// Kept apart from the property set, so that Init can choose the colour again.
    /// </summary>
    private bool _hasTarget;

    /// <summary>Degrees.</summary>
    [Authored]
    private float _rotationOffset = 0;

    /// <summary>Of the template's shape, which is cut to the wanted radius; 0 for one that keeps its size.</summary>
    [Authored]
    private float _shapeRadius = 0;

    public Color NoTargetSectorColor = Color.White;
    public Color HasTargetSectorColor = Color.Red;
    public Renderer? SectorCutFrontRenderer;
    public Renderer? SectorCutBackRenderer;
    public Renderer? SectorFillRenderer;

    /// <summary>Before all else.</summary>
    public void PrepareMaterial() => _matBlock = new PropertySet();

    /// <param name="radius">How far the ability reaches.</param>
    /// <param name="sectorAngle">Degrees.</param>
    public void Init(float radius, float sectorAngle)
    {
        _matBlock.SetFloat(SectorAngleId, sectorAngle);
        // A share of the template's shape: radius 3 on a shape of 6 gives 0.5, and radius 9 is
        // held at 1. The check also keeps a shape radius of 0 out of the division.
        if (_shapeRadius > 0) _matBlock.SetFloat(MaxRadiusId, MathF.Min(radius / _shapeRadius, 1));
        _matBlock.SetColor(SectorColorId, _hasTarget ? HasTargetSectorColor : NoTargetSectorColor);
        Push(SectorFillRenderer);
        Push(SectorCutFrontRenderer);
        Push(SectorCutBackRenderer);
    }

    /// <summary>
    /// Both angles are in degrees and add up: an offset of 90 and a sector rotation of 30 turn the
    /// view by 120 relative to the creature.
    /// </summary>
    public void UpdateTransform(Vector3 tharnPos, Quaternion tharnRotation, float sectorRotation) =>
        Transform.SetPositionAndRotation(tharnPos, tharnRotation * Rotations.Yaw(_rotationOffset + sectorRotation));

    public void UpdateColor(bool hasTarget)
    {
        if (_hasTarget == hasTarget) return;
        _hasTarget = hasTarget;
        _matBlock.SetColor(SectorColorId, hasTarget ? HasTargetSectorColor : NoTargetSectorColor);
        Push(SectorFillRenderer);
    }

    private void Push(Renderer? renderer)
    {
        // The renderers are optional, and a template may leave some out.
        if (renderer is not null) renderer.PropertyBlock = _matBlock;
    }
}

/// <summary>Shows one <see cref="SectorView"/> around the player's creature while an ability wants it.</summary>
public sealed class SectorViewUpdater(SceneObject abilitySectorTemplate) : IDisposable
{
    /// <summary>The content's template.</summary>
    public const string FileName = "ability_sector.prefab";

    /// <summary>
    /// Null until Init; before that, showing and hiding do nothing.
    /// </summary>
    private SectorView? _sectorView;
    private bool _isActive;

    public void Init()
    {
        var copy = abilitySectorTemplate.Instantiate();
        copy.KeepAcrossScenes();
        // A template without the component fails here, at Init, rather than when an ability is
        // first used.
        _sectorView = copy.GetComponent<SectorView>()
            ?? throw new InvalidOperationException($"The template \"{copy.Name}\" has no {nameof(SectorView)}.");
        _sectorView.PrepareMaterial();
        // Matches _isActive, which is false until the first ShowSector.
        copy.Active = false;
    }

    public void ShowSector(float radius, float sectorAngle, CTransform transform)
    {
        if (_sectorView is null) return;
        if (!_isActive)
        {
            // Each new showing starts in the colour for no target. While the sector stays shown,
            // this is not repeated, so a colour set meanwhile remains.
            _sectorView.UpdateColor(false);
            _sectorView.SceneObject.Active = _isActive = true;
        }

        _sectorView.Init(radius, sectorAngle);
        _sectorView.UpdateTransform(transform.Position, transform.Rotation, 0);
    }

    public void HideSector()
    {
        if (!_isActive || _sectorView is null) return;
        _sectorView.SceneObject.Active = _isActive = false;
    }

    public void Dispose()
    {
        // The copy was kept across scenes, so it has to be destroyed here.
        if (_sectorView.IsAlive()) _sectorView.SceneObject.DestroyNow();
    }
}
