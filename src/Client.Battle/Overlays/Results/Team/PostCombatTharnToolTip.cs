using Client.Screens;
using Engine;

namespace Client.Battle;

/// <summary>Names a creature of the player's team and says how it can grow.</summary>
public sealed class PostCombatTharnToolTip : AutoHidePopup
{
    public TharnFactionInfoWidget TharnFactionInfo = null!;
    public Text NameText = null!;

    /// <summary>The next level can be paid.</summary>
    public SceneObject MaxExpLevelWarnGo = null!;

    /// <summary>The next level is a new rank.</summary>
    public SceneObject MaxExpGradeWarnGo = null!;

    /// <summary>There is no next level.</summary>
    public SceneObject MaxEvoLevelWarnGo = null!;
}
