using Engine;
using Tharn.Net.Gameplay;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Lets the towers of the map show who holds them.</summary>
public sealed class CapturePointUpdater
{
    private readonly TowerView[] _towerViews;

    public CapturePointUpdater(IFxEngine fxEngine, Map map, Camera battleCamera)
    {
        _towerViews = Array.ConvertAll(map.Towers, tower => new TowerView(
            tower.Tower?.SceneObject.GetComponentInChildren<TowerVisualController>(true),
            tower.SceneObject.GetComponentInChildren<ProjectorUpdateBehaviour>(true)));
        foreach (var view in _towerViews) view.Tower?.Initialize(battleCamera, fxEngine);
    }

    public void PostUpdate(GameStateModel gameStateModel)
    {
        for (var index = 0; index < Math.Min(gameStateModel.Towers.Count, _towerViews.Length); index++)
        {
            var model = gameStateModel.Towers[index];
            _towerViews[index].Tower?.UpdateState(model);
            _towerViews[index].Projector?.UpdateState(model);
        }
    }

    private readonly record struct TowerView(TowerVisualController? Tower, ProjectorUpdateBehaviour? Projector);
}
