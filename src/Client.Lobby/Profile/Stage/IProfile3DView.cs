using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

public enum Profile3DState
{
    Unloaded = 0,

    /// <summary>It is there and not to be seen.</summary>
    Disabled = 1,
    Activated = 2,
}

/// <summary>What the creature on its stand does.</summary>
public enum LobbyTharnFx
{
    PlayAfterBuy = 0,
    PlayGradeUpB = 1,
    PlayGradeUpA = 2,
    PlayLevelUp = 3,
    PlayGifted = 4,
    PlayBeforeBuy = 5,
    PlayBeforeLevelUp = 6,
    PlayBeforeGradeUpB = 7,
    PlayBeforeGradeUpA = 8,
    PlayLocked = 9,
    PlayDefault = 10,
    PlayTapTharn = 11,
    PlayBeforeGradeUpC = 12,
    PlayBeforeGradeUpS = 13,
    PlayGradeUpS = 14,
}

public enum LobbyBackgroundFx
{
    Default = 0,
    Rewards = 1,
}

/// <summary>The scene in which the creature room shows a creature or a thing. All but loading needs it to be activated.</summary>
public interface IProfile3DView
{
    Profile3DState State { get; }

    void LoadViewAsync();

    void UnloadView();

    void Update();

    void ActivateView();

    void DisableView();

    void ShowTharn(TharnRenderData tharn, TharnSize size, bool immediately);

    /// <summary>On the creature that stands there.</summary>
    void SetWeaponDetailsView(int scopeDbId, int ammoDbId, int barrelDbId);

    void ZoomToWeaponDetail(WeaponDetailType type, bool isConfirmation);

    void ShowTharnReward(TharnRenderData tharn, TharnSize size);

    void ShowAbility(int abilityDbId, Rarity background);

    /// <param name="angle">Degrees.</param>
    void RotateItem(float angle);

    /// <param name="angle">Degrees.</param>
    void RotateTharn(float angle);

    void ConfirmItem();

    void ConfirmTharn(int tharnDbId, TharnSize size, bool fullTharnInfo);

    void ShowTharnFx(LobbyTharnFx fx);

    void ShowEmptyTharnPlatform(TharnSize size);

    void ShowEmptyBackground();

    void ShowEmptyItemPlatform();

    void ShowBackgroundEffects(bool show);

    /// <summary>With the light of <see cref="LobbyBackgroundFx.Rewards"/> the creature of <see cref="ShowTharnReward"/> leaves.</summary>
    void SetBackgroundEffect(LobbyBackgroundFx background);
}
