using Client.Samples;

namespace Client.Lobby;

public sealed class PlayerLevelUpPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var popup = stage.Make<IPlayerLevelUpPopup>();
        popup.SetLevel(100);
        popup.Show();
    }
}
