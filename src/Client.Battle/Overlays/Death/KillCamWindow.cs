using System.Numerics;
using Client.Texts;
using Client.View;
using Tharn.Content;
using Tharn.Net.Gameplay;

namespace Client.Battle;

public sealed class KillCamWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<KillCamWidget>(prefabsProvider, uiRootProvider, "killcam.prefab", true), IKillCamWindow
{
    public UIMessage Close { get; } = new();

    public UIMessage NextPlayer { get; } = new();

    public UIMessage LeaveGame { get; } = new();

    public Vector2 DeltaRotation => CameraControlButton.InputDelta;

    public IBattleInfoBarWindow BattleInfoBar { get; private set; } = null!;

    public void Init() => Widget.Close.Interactable = false;

    public void SetTimer(float remainingTime, float fullTime) => Widget.SetTimer(remainingTime, fullTime);

    public void SetButtonEnabled() => Widget.ButtonAnimation.EnableButton();

    public void SetStaticInfo(PlayerModel player, bool isKiller)
    {
        Widget.PlayerName.WriteTyped(player.PlayerName);
        Widget.PlayerLeague.Sprite = string.IsNullOrEmpty(player.LeagueId) ? null : tharnDb.GetLeagueSettings(player.LeagueId)?.SmallIcon;
        Widget.PlayerLeague.SceneObject.Active = Widget.PlayerLeague.Sprite is not null;
        Widget.StateColor.ApplyStyle(player.IsAlly ? 1 : 0);
        Widget.KillerBadge.Active = isKiller;
        Widget.PlayerLevel.Write(player.PlayerLevel);
        Widget.PlayerLevelStyle?.ApplyStyle(player.PlayerLevel > 0 && player.PlayerLevel == player.PlayerMaxLevel ? 1 : 0);
        var looks = tharnDb.GetUi(player.TharnDbId);
        Widget.TharnName.Localize(looks?.DisplayName);
        if (Widget.TharnIcon is { } face) (face.Sprite, face.Enabled) = (looks?.TharnIcon, looks?.TharnIcon is not null);
        Widget.Power.Write(player.TharnPower);
        Widget.TharnFactionInfo?.SetTharn(player.TharnLevel, player.TharnGrade, tharnDb.GetFaction(player.TharnDbId));
    }

    public void SetDynamicInfo(uint kills, uint deaths, uint assists)
    {
        Widget.Kills.Write((int)kills);
        Widget.Deaths.Write((int)deaths);
        Widget.Assists.Write((int)assists);
    }

    public void SetClientInfo(bool eliminated)
    {
        Widget.Close.SceneObject.Active = !eliminated;
        Widget.LeaveGame.SceneObject.Active = eliminated;
        if (Widget.LeaveInfoTooltip is { } tooltip) tooltip.Active = eliminated;
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.Close.Clicked.AddListener(Close.Set);
        Widget.NextPlayer.Clicked.AddListener(NextPlayer.Set);
        Widget.LeaveGame.Clicked.AddListener(LeaveGame.Set);
        BattleInfoBar = new BattleInfoBarWindow(Widget.BattleInfoBarWidget, tharnDb);
    }
}
