using System.Runtime.CompilerServices;
using Engine;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>
/// What the stage can do at a moment. Whatever a state leaves as it is here can't be asked of it: that is logged and nothing happens.
/// </summary>
public abstract class Profile3DViewStateBase(IPhotoMaker photoMaker) : GenericContext.State<Profile3DViewStateBase>, IProfile3DView
{
    public IPhotoMaker PhotoMaker => photoMaker;

    public abstract Profile3DState State { get; }

    public virtual void Update()
    {
    }

    public virtual void LoadViewAsync() => Refuse();

    public virtual void UnloadView() => Refuse();

    public virtual void ActivateView() => Refuse();

    public virtual void DisableView() => Refuse();

    public virtual void ShowTharn(TharnRenderData tharn, TharnSize size, bool immediately) => Refuse();

    public virtual void SetWeaponDetailsView(int scopeDbId, int ammoDbId, int barrelDbId) => Refuse();

    public virtual void ZoomToWeaponDetail(WeaponDetailType type, bool isConfirmation) => Refuse();

    public virtual void ShowTharnReward(TharnRenderData tharn, TharnSize size) => Refuse();

    public virtual void ShowAbility(int abilityDbId, Rarity background) => Refuse();

    public virtual void RotateItem(float angle) => Refuse();

    public virtual void RotateTharn(float angle) => Refuse();

    public virtual void ConfirmItem() => Refuse();

    public virtual void ConfirmTharn(int tharnDbId, TharnSize size, bool fullTharnInfo) => Refuse();

    public virtual void ShowTharnFx(LobbyTharnFx fx) => Refuse();

    public virtual void ShowEmptyTharnPlatform(TharnSize size) => Refuse();

    public virtual void ShowEmptyBackground() => Refuse();

    public virtual void ShowEmptyItemPlatform() => Refuse();

    public virtual void ShowBackgroundEffects(bool show) => Refuse();

    public virtual void SetBackgroundEffect(LobbyBackgroundFx background) => Refuse();

    internal static void Refuse([CallerMemberName] string operation = "") => Log.Error($"Method {operation} is not implemented");
}
