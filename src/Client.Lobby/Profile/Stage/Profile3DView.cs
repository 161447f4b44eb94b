using Client.View;
using Engine;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>
/// The creature room's stage, one for the whole client. Its scene is loaded once and then only shown and hidden; <see cref="State"/> says
/// what can be asked of it.
/// </summary>
public sealed class Profile3DView : GenericContext.State<Profile3DViewStateBase>, IProfile3DView, IPhotoProfile3DView, IPhotoMaker
{
    public Profile3DView(StageServices services)
    {
        BecomeContext();
        SetNewState(new Unloaded3DProfileState(services));
    }

    public Profile3DState State => Execute.State;

    public void LoadViewAsync() => Execute.LoadViewAsync();

    public void UnloadView() => Execute.UnloadView();

    public void Update() => Execute.Update();

    public void ActivateView() => Execute.ActivateView();

    public void DisableView() => Execute.DisableView();

    public void ShowTharn(TharnRenderData tharn, TharnSize size, bool immediately) => Execute.ShowTharn(tharn, size, immediately);

    public void SetWeaponDetailsView(int scopeDbId, int ammoDbId, int barrelDbId) =>
        Execute.SetWeaponDetailsView(scopeDbId, ammoDbId, barrelDbId);

    public void ZoomToWeaponDetail(WeaponDetailType type, bool isConfirmation) => Execute.ZoomToWeaponDetail(type, isConfirmation);

    public void ShowTharnReward(TharnRenderData tharn, TharnSize size) => Execute.ShowTharnReward(tharn, size);

    public void ShowAbility(int abilityDbId, Rarity background) => Execute.ShowAbility(abilityDbId, background);

    public void RotateItem(float angle) => Execute.RotateItem(angle);

    public void RotateTharn(float angle) => Execute.RotateTharn(angle);

    public void ConfirmItem() => Execute.ConfirmItem();

    public void ConfirmTharn(int tharnDbId, TharnSize size, bool fullTharnInfo) => Execute.ConfirmTharn(tharnDbId, size, fullTharnInfo);

    public void ShowTharnFx(LobbyTharnFx fx) => Execute.ShowTharnFx(fx);

    public void ShowEmptyTharnPlatform(TharnSize size) => Execute.ShowEmptyTharnPlatform(size);

    public void ShowEmptyBackground() => Execute.ShowEmptyBackground();

    public void ShowEmptyItemPlatform() => Execute.ShowEmptyItemPlatform();

    public void ShowBackgroundEffects(bool show) => Execute.ShowBackgroundEffects(show);

    public void SetBackgroundEffect(LobbyBackgroundFx background) => Execute.SetBackgroundEffect(background);

    public IAsyncResult<Texture> MakeTharnPhoto(TharnRenderData tharn, Texture photo, FadeFxType fade) =>
        Execute.PhotoMaker.MakeTharnPhoto(tharn, photo, fade);

    public IAsyncResult<Texture> MakeAbilityPhoto(int abilityDbId, Rarity background, Texture photo) =>
        Execute.PhotoMaker.MakeAbilityPhoto(abilityDbId, background, photo);

    public void ProcessPhotos() => Execute.PhotoMaker.ProcessPhotos();
}
