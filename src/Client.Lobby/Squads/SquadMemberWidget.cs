using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>One place in the squad: a friend, or room for one.</summary>
public sealed class SquadMemberWidget : PoolObject
{
    public SquadMemberActiveStateWidget ActiveState = null!;
    public SquadMemberInviteStateWidget InviteState = null!;

    [Authored]
    private SquadMemberAnimation _animation = null!;

    /// <param name="data">Who has the place.</param>
    /// <param name="league">His; null where it is unknown.</param>
    /// <returns>The button that tells more of him.</returns>
    public Button SetActiveState(SquadMemberViewData data, LeagueSettings? league)
    {
        if (!ActiveState.SceneObject.Active) _animation.OnChange();
        Show(isTaken: true);
        ActiveState.Show(data, league);
        return ActiveState.MainButton;
    }

    /// <returns>The button that invites somebody.</returns>
    public Button SetInviteState()
    {
        if (ActiveState.SceneObject.Active) _animation.OnLeave();
        Show(isTaken: false);
        return InviteState.MainButton;
    }

    public override void Clear()
    {
        base.Clear();
        ActiveState.MainButton.Clicked.RemoveAllListeners();
        InviteState.MainButton.Clicked.RemoveAllListeners();
    }

    private void Show(bool isTaken) => (ActiveState.SceneObject.Active, InviteState.SceneObject.Active) = (isTaken, !isTaken);
}

/// <summary>What a place shows of the friend who has it.</summary>
public sealed class SquadMemberActiveStateWidget : Component
{
    public Button MainButton = null!;

    /// <summary>1 for the player himself.</summary>
    public ColorStyleComponent NameColorStyle = null!;
    public Text PlayerName = null!;
    public Text Level = null!;

    /// <summary>The level's colour: 1 at the highest.</summary>
    public ColorStyleComponent MaxLevel = null!;
    public Text Power = null!;
    public Image LeagueIcon = null!;
    public SceneObject IsLeader = null!;

    /// <summary>Seen on the player's own card.</summary>
    public SceneObject IsOwn = null!;

    public void Show(SquadMemberViewData data, LeagueSettings? league)
    {
        PlayerName.WriteTyped(data.Name);
        Power.Value = NumericFormatExtension.Format(data.Power);
        Level.Localize("squad.level", NumericFormatExtension.Format(data.Level));
        MaxLevel.ApplyStyle(data.IsHighestLevel ? 1 : 0);
        LeagueIcon.Sprite = league?.SquadIcon ?? league?.BigIcon;
        (IsLeader.Active, IsOwn.Active) = (data.IsLeader, data.IsOwn);
        NameColorStyle.ApplyStyle(data.IsOwn ? 1 : 0);
    }
}

/// <summary>Room for one more friend.</summary>
public sealed class SquadMemberInviteStateWidget : Component
{
    public Button MainButton = null!;
}
