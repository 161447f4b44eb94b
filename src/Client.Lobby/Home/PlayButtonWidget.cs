using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Into battle, alone or with others.</summary>
public sealed class PlayButtonWidget : Component
{
    public Button Play = null!;
    public Button Squads = null!;

    /// <summary>0 where squads can be had.</summary>
    public ColorStyleComponent SquadStyle = null!;

    /// <summary>Closes by itself when the player presses something else.</summary>
    public SceneObject SquadsMenu = null!;
    public Button CreateSquad = null!;
    public Button JoinSquad = null!;

    public bool IsAvailable { get; private set; }

    public bool SquadMenuActive => SquadsMenu.Active;

    public void ShowSquadMenu() => SquadsMenu.Active = true;

    public void SquadAvailable(bool available)
    {
        IsAvailable = available;
        SquadStyle.ApplyStyle(available ? 0 : 1);
    }
}
