using Engine;
using Tharn.Sim.Rules;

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
    public GameDb? GameDb;

    /// <summary>Content may name it; nothing reads it.</summary>
    public Asset? ObsoleteGameDb;

    public Asset? AchievementDb;
    public MapDb? MapDb;
    public GamePlaySettingsScript? GamePlaySettings;
    public Asset? LaunchSettings;
    public MatchModeDb? MatchModeDb;
    public Asset? BattlePassDb;
    public Asset? GachaDb;
    public Asset? StoreDb;
    public Asset? NewsDb;

    /// <summary>All of them, for whoever looks for one by its type.</summary>
    public IEnumerable<Asset> Databases => GetType().GetFields().Select(member => member.GetValue(this)).OfType<Asset>();
}
