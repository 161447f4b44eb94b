using Engine;

namespace Tharn.Content;

/// <summary>Sits on the one template that every client run loads first, and leads to interface, cameras and databases.</summary>
public sealed class CommonPrefabHub : Component
{
    public SceneObject? UiRoot;
    public SceneObject? ScreenParent;
    public SceneObject? BattleCamera;
    public SceneObject? FreeCamera;
    public SceneObject? AbilitySector;
    public SceneObject? AbilityTarget;
    public Asset? TutorialDb;
    public Asset? GameDb;

    /// <summary>Content may name it; nothing reads it.</summary>
    public Asset? ObsoleteGameDb;

    public Asset? AchievementDb;
    public Asset? MapDb;
    public Asset? GamePlaySettings;
    public Asset? LaunchSettings;
    public Asset? MatchModeDb;
    public Asset? BattlePassDb;
}
