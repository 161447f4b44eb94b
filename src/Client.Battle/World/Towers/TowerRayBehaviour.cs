using Engine;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>The light over a captured tower that is seen from everywhere: round for the own side, pointed for the other.</summary>
public sealed class TowerRayBehaviour : Component
{
    private TowerCaptureState _visualState;
    private TowerColorState _colorState;

    public SceneObject? AllyRay;
    public SceneObject? EnemyRay;

    public void SetState(TowerCaptureState visualState, TowerColorState colorState)
    {
        if (_visualState == visualState && _colorState == colorState) return;
        (_visualState, _colorState) = (visualState, colorState);
        var isCaptured = visualState == TowerCaptureState.Captured;
        if (AllyRay is not null) AllyRay.Active = isCaptured && colorState == TowerColorState.Ally;
        if (EnemyRay is not null) EnemyRay.Active = isCaptured && colorState == TowerColorState.Enemy;
    }
}
