using Client.Texts;
using Client.View;
using Engine;
using Tharn.Common;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The battle's HUD. It decides when a part has to be redrawn and in which look; the parts do the rest.</summary>
public sealed class HudWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<HudWidget>(prefabsProvider, uiRootProvider, "battlehud.prefab", true), IHudWindow
{
    private const int LostSpotStyle = 2;

    private bool _onFocus;
    private int _weakSpotCount;

    public BattleHudDb BattleHudDb => Widget.BattleHudDb;

    public IStatusBar StatusBar { get; private set; } = null!;

    public ISniperCrosshair SniperCrosshair { get; private set; } = null!;

    public ISniperCrosshair ArtilleryCrosshair { get; private set; } = null!;

    public IBattleInfoBarWindow BattleInfoBar { get; private set; } = null!;

    public IMatchEndMessageWindow MatchEndMessageWindow { get; private set; } = null!;

    public ITowerRow TowerRow { get; private set; } = null!;

    public void DrawHealth(float currentValue, float maxValue) => Widget.HealthBarWidget.UpdateHpProgress((int)currentValue, (int)maxValue);

    public void DrawForceProtection(float hp, float hpMax, float shield, float shieldMax, float regenProgress) =>
        Widget.HealthBarWidget.UpdateForceProtectionProgress((int)hp, (int)hpMax, (int)shield, (int)shieldMax, regenProgress);

    public void DrawArmor(float hp, float hpMax, float armor, float armorMax, bool regenActive) =>
        Widget.HealthBarWidget.UpdateArmorProgress((int)hp, (int)hpMax, (int)armor, (int)armorMax, regenActive);

    public void DrawCarapace(float hp, float hpMax, float carapace, float carapaceMax, bool regenActive) =>
        Widget.HealthBarWidget.UpdateCarapaceProgress((int)hp, (int)hpMax, (int)carapace, (int)carapaceMax, regenActive);

    public void DrawCapturePoint(
        bool isActive, float captureProgress, CapturePointState state, bool captureAllyTeam, string tag, float towerHp,
        IReadOnlyList<bool> aliveWeakSpots)
    {
        var panel = Widget.CaptureWidget;
        panel.SetActive(isActive);
        if (!isActive)
        {
            _weakSpotCount = 0;
            return;
        }

        panel.RoundProgressBar.FillAmount = captureProgress;
        panel.RoundProgressBar.Color = captureAllyTeam ? Widget.AllyColor : Widget.EnemyColor;
        panel.RoundProgressBarBG.Color = captureAllyTeam ? Widget.AllyBGColor : Widget.EnemyBGColor;
        panel.PointName.Value = tag;
        var side = captureAllyTeam ? 0 : 1;
        foreach (var shape in panel.Shapes) shape.ApplyStyle(state == CapturePointState.Captured ? side : (int)CapturePointColor.Neutral);
        if (state == CapturePointState.Captured)
        {
            panel.Center.Color = captureAllyTeam ? Widget.AllyColor : Widget.EnemyColor;
            panel.ProgressBar.Active = false;
            panel.Animation.SetTowerHp(towerHp, true, side);
            DrawWeakSpots(panel, side, aliveWeakSpots);
        }
        else
        {
            panel.Center.Color = Widget.NeutralColor;
            panel.ProgressBar.Active = state is CapturePointState.Capturing or CapturePointState.Neutralizing;
            panel.Animation.SetTowerHp(towerHp, false, state == CapturePointState.Neutral ? LostSpotStyle : side);
        }
    }

    public void DrawPointIsCaptured(bool active)
    {
        var panel = Widget.CaptureWidget;
        panel.CapturedEventWidget.SceneObject.Active = active;
        panel.CapturingEventWidget.EndPlay();
        if (!active) return;
        panel.ContestedEventWidget.EndPlay();
        panel.CapturedEventWidget.PointCapturedPlay();
    }

    public void DrawPointIsCapturing(bool active, bool setEnd)
    {
        var panel = Widget.CaptureWidget;
        if (active && !setEnd) panel.CapturedEventWidget.EndPlay();
        Play(panel.CapturingEventWidget, active, setEnd);
    }

    public void DrawPointContestedStatus(bool active, bool setEnd, string eventKey)
    {
        var panel = Widget.CaptureWidget;
        if (active && !setEnd)
        {
            panel.CapturingEventWidget.EndPlay();
            panel.CapturedEventWidget.EndPlay();
            panel.ContestedEventWidget.AnimationPointStatus.Localize(eventKey);
            panel.ContestedEventWidget.PointStatus.Localize(eventKey);
        }

        Play(panel.ContestedEventWidget, active, setEnd);
    }

    public void DrawPointHealingStatus(bool active, bool setEnd) => Play(Widget.CaptureWidget.HealingEventWidget, active, setEnd);

    public void DrawCrosshair(bool onFocus, bool onShooting, int unprocessedShots, TharnCameraSettings dcs, bool laser)
    {
        var crosshair = Widget.CrosshairWidget;
        if (onFocus != _onFocus)
        {
            _onFocus = onFocus;
            crosshair.OnFocusPlay(onFocus);
        }

        if (onShooting) crosshair.ShootFeedbackPlay();
        crosshair.HandleDispersion(unprocessedShots, dcs, laser);
    }

    public void DrawHitMarker(AbilityType abilityType) => Widget.HitmarkersWidget.Play(abilityType);

    public void DrawKillOnCrosshair() => Widget.CrosshairWidget.OnKillFeedback();

    public void DrawSpeedMod(bool isSpeedMod) => Widget.AbilityCast.SceneObject.Active = isSpeedMod;

    public void DrawCantDamageAlly() => Widget.CantDamageAnAllyWidget.Play();

    public void UpdateNotification(string key, int count) => Widget.KillAssistPlay(key, count);

    public void ShowBadConnection() => Widget.BadConnectionWidget.Play();

    public void DrawScoreAddition(AdditionalPointType type, int value)
    {
        Widget.BattleInfoBarWidget.AllyScore.SetKillPoints(value);
        DrawPoints(type, value);
    }

    public void DrawPoints(AdditionalPointType type, int value)
    {
        if (value > 0) Widget.PointsIndicatorControllerWidget.ShowPoints(type, value);
    }

    public void DistanceHide() => Widget.DistanceWidget.Hide();

    public void DistanceActive(bool active)
    {
        if (active) Widget.DistanceWidget.SetActive();
        else Widget.DistanceWidget.SetDefault();
    }

    public void DrawDistance(float distance) => Widget.DistanceWidget.SetDistance(distance);

    public void DrawRage(bool isEnabled, float progress, bool isActive)
    {
        Widget.RageWidget.SceneObject.Active = isEnabled;
        if (isEnabled) Widget.RageWidget.SetData(progress, isActive);
    }

    public void DrawMark(bool isEnabled) => Widget.MarkWidget.Active = isEnabled;

    public void DrawVignette(HUDGradientColor style) => Widget.VignetteWidget.SetData(style, 0.25f, 0.4f, false);

    public void SetTharn(int tharnDbId)
    {
        var faction = tharnDb.GetFaction(tharnDbId);
        Widget.HealthBarWidget.RefreshTharnFaction(faction?.Faction ?? FactionType.Default, faction?.SmallIcon);
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.CaptureWidget.SceneObject.Active = false;
        StatusBar = new StatusBar(Widget);
        Widget.SniperCrosshair.Animations.Init();
        SniperCrosshair = new SniperCrosshairWindow(Widget.SniperCrosshair);
        ArtilleryCrosshair = new ArtilleryCrosshairWindow(Widget.ArtilleryCrosshair);
        BattleInfoBar = new BattleInfoBarWindow(Widget.BattleInfoBarWidget, tharnDb);
        MatchEndMessageWindow = new MatchEndMessageWindowWindow(Widget.MatchEndMessage);
        Widget.HitmarkersWidget.Init();
        TowerRow = new TowerRowView(Widget.TowerPrefab);
    }

    private static void Play(PointEventWidget banner, bool active, bool setEnd)
    {
        banner.SceneObject.Active = active;
        if (!active) return;
        if (setEnd) banner.EndPlay();
        else banner.StartPlay();
    }

    private void DrawWeakSpots(CaptureWidget panel, int side, IReadOnlyList<bool> aliveWeakSpots)
    {
        var alive = 0;
        for (var index = 0; index < aliveWeakSpots.Count; index++)
        {
            if (aliveWeakSpots[index]) alive++;
        }

        for (var index = 0; index < panel.WeakSpots.Length; index++)
        {
            panel.WeakSpots[index].SceneObject.Active = index < aliveWeakSpots.Count;
            if (index < aliveWeakSpots.Count) panel.WeakSpots[index].ApplyStyle(aliveWeakSpots[index] ? side : LostSpotStyle);
        }

        if (alive < _weakSpotCount) panel.Animation.BreakSpot();
        _weakSpotCount = alive;
    }
}

/// <summary>Copies the template beside itself for each tower.</summary>
internal sealed class TowerRowView(MinimapControlPointWidget template) : ITowerRow
{
    private readonly ComponentPool<MinimapControlPointWidget> _pool = new(template, 4, true, template.Transform.Parent);

    public IMinimapControlPointWidget CreatePoint(char litera)
    {
        var marker = _pool.Get();
        marker.SetPool(_pool);
        marker.SetSettings(TowerNames.Of(litera), default);
        return marker;
    }
}
