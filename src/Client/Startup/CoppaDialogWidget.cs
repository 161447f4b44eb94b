using Client.Kit;
using Engine;

namespace Client.Startup;

/// <summary>Asks whether the player is old enough, and tells him when he is not.</summary>
public sealed class CoppaDialogWidget : Component
{
    public Button Yes = null!;
    public Button No = null!;

    /// <summary>Closes the game, which can't go on.</summary>
    public Button Ok = null!;
    public SceneObject[] AskState = [];
    public SceneObject[] DeniedState = [];

    public void Deny()
    {
        foreach (var part in AskState) part.Active = false;
        foreach (var part in DeniedState) part.Active = true;
    }

    protected override void OnCreated() => Ok.Does(Runtime.Quit);
}
