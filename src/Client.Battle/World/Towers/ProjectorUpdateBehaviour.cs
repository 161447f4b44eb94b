using Client.Creatures;
using Client.View;
using Engine;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>On a capture point: the border of its zone on the ground, and a mark that fills up as it is captured.</summary>
public sealed class ProjectorUpdateBehaviour : BaseRenderComponent
{
    private static readonly int IndicatorLevelId = NameId.Of("_IndicatorLevel");
    private static readonly int IndicatorColorId = NameId.Of("_IndicatorColor");
    private static readonly int BaseColorId = NameId.Of("_BaseColor");
    private static readonly int ProjectionAlphaId = NameId.Of("_ProjectionAlpha");
    private static readonly int PointedId = NameId.Of("_Pointed");

    /// <summary>For borders that are part of the painted arena.</summary>
    private static readonly int TeamColorId = NameId.Of("_TeamColor");

    private readonly PropertySet _matBlockIndicator = new();
    private readonly PropertySet _captureZoneMaterialParams = new();
    private List<Renderer> _progressRenderers = [];
    private TowerColorState _colorState;
    private bool _isTutorialActive;

    [Authored]
    private Renderer? _zoneLineRender;

    [Authored]
    private SceneObject? _progressIndicationRoot;

    public CaptureProjectorColors? Colors;

    /// <summary>For capture points that are put together in code.</summary>
    public void Assemble(Renderer? zoneLine, SceneObject progressRoot)
    {
        (_zoneLineRender, _progressIndicationRoot) = (zoneLine, progressRoot);
        Prepare();
    }

    public void UpdateState(TowerModel towerModel)
    {
        if (towerModel.ColorState != _colorState || towerModel.IsTutorialActive != _isTutorialActive)
        {
            (_colorState, _isTutorialActive) = (towerModel.ColorState, towerModel.IsTutorialActive);
            _captureZoneMaterialParams.SetColor(TeamColorId, SideColors.Paint(_colorState));
            _matBlockIndicator.SetFloat(PointedId, _colorState == TowerColorState.Enemy ? 1 : 0);
            if (Colors is not null)
            {
                var color = _colorState switch
                {
                    TowerColorState.Ally => Colors.ProjectorAllyColor,
                    TowerColorState.Enemy => Colors.ProjectorEnemyColor,
                    _ => Colors.ProjectorNeutralColor,
                };
                _captureZoneMaterialParams.SetColor(BaseColorId, _isTutorialActive ? Colors.ProjectorTutorilaColor : color);
                _matBlockIndicator.SetColor(IndicatorColorId, color);
            }
        }

        _matBlockIndicator.SetFloat(IndicatorLevelId, towerModel.CaptureProgress);
        foreach (var renderer in _progressRenderers) renderer.PropertyBlock = _matBlockIndicator;
        if (_zoneLineRender is not null) _zoneLineRender.PropertyBlock = _captureZoneMaterialParams;
    }

    public void SetVisible(bool isVisible)
    {
        if (_zoneLineRender is not null) _zoneLineRender.Enabled = isVisible;
    }

    public void SetLineAlpha(float alpha)
    {
        _captureZoneMaterialParams.SetFloat(ProjectionAlphaId, alpha);
        if (_zoneLineRender is null) return;
        _zoneLineRender.PropertyBlock = _captureZoneMaterialParams;
        _zoneLineRender.Enabled = alpha > 0.01f;
    }

    /// <summary>The mark always shows as it is.</summary>
    public void SetProgressAlpha(float alpha)
    {
    }

    protected override void OnCreated() => Prepare();

    private void Prepare()
    {
        if (_zoneLineRender is not null) _ = _zoneLineRender.Materials;
        _captureZoneMaterialParams.SetColor(TeamColorId, SideColors.Paint(TowerColorState.Neutral));
        _progressRenderers = _progressIndicationRoot?.GetComponentsInChildren<Renderer>() ?? [];
    }
}
