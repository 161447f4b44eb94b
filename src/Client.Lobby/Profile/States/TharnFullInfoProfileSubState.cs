using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>All there is to know of one creature. Only the back key leads out.</summary>
/// <param name="goBack">What the back key does here.</param>
public sealed class TharnFullInfoProfileSubState(ContentId tharnId, ProfileRoom room, Action goBack) : IProfileSubState
{
    public string ScreenName => "meta_tharn";

    private IProfileWindow Window => room.Window;

    public void Enter(IMetaData metaData)
    {
        Window.TharnDescription.Close();
        SetConfirmation(true);
        if (metaData.Inventory.FindTharn(tharnId) is not { } tharn) return;
        room.UpBar.SetWindowName("factions.tharninfo.title");
        (Window.SwipeView.BaseSpeed, Window.SwipeView.BaseRotation) = (0, 180);
        room.Stage.ConfirmTharn(tharn.DbId, tharn.Size, fullTharnInfo: true);
        if (metaData.Catalog.Tharns.Find(new(tharn.BalancePrefix)).TryGetValue(out var blueprint))
            Window.TharnFullInfoView.SetView(tharn, blueprint.Progression);
        Window.TharnFullInfoView.Show();
        room.TryShowPromoVideoButton(metaData, tharn);
    }

    public void Exit()
    {
        Window.TharnFullInfoView.Hide();
        SetConfirmation(false);
        Window.PromoVideoView.Hide();
    }

    public void CancelPreview()
    {
    }

    public void Update(IMetaData metaData)
    {
        room.Rotate(Window.SwipeView.Rotation);
        if (Window.PromoVideoView.Play.TryGet(out var film)) room.PromoVideo.Play(film, "tharn_profile");
        // Whatever is opened from the bar lies above the creature, not above its story.
        if (room.UpBar is { Settings: true } or { Bank: true } or { Inbox: true } or { Premium: true }) WindowActionsStack.Play(goBack);
    }

    public void HandleNewRewards(IMetaData metaData, RewardCollection rewards)
    {
    }

    private void SetConfirmation(bool isActive)
    {
        Window.Slots.SetConfirmation(isActive);
        Window.Inventory.SetConfirmation(isActive);
        Window.Buttons.SetConfirmation(isActive);
    }
}
