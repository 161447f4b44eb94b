using System.Numerics;
using Client.Content;
using Client.Texts;
using Engine;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>The medals in a player's row; a click on them tells their names.</summary>
public sealed class PlayerMedals : Component
{
    private readonly List<MedalWidget> _medalWidgets = [];

    public SceneObject MvpLabel = null!;

    /// <summary>The copies lie beside it.</summary>
    public MedalWidget MvpMedalSample = null!;
    public Button MedalsButton = null!;
    public PlayerStatisticsMedalsTooltip MedalsToolTip = null!;

    /// <summary>An achievement without a small icon is no medal.</summary>
    public void Add(Achievement achievement, AchievementDb.AchievementItem item)
    {
        var type = achievement.Type;
        if (type == AchievementType.Mvp) MvpLabel.Active = true;
        if (item.SmallIcon is not { } icon) return;
        var line = MedalsToolTip.Element.CopyTo(MedalsToolTip.Element.Transform.Parent);
        var isGold = type == AchievementType.Mvp || type == AchievementType.WinTeam || type == AchievementType.BestInTeam;
        line.NameStyle.ApplyStyle(isGold ? 1 : 0);
        line.AchievementName.Localize(item.NameKey);
        line.AchievementSmallIcon.Sprite = icon;

        var medal = MvpMedalSample.CopyTo(MvpMedalSample.Transform.Parent);
        medal.Icon.Sprite = icon;
        medal.IconStyle.ApplyStyle((int)item.SmallMedal);
        // Where they overlap, the first that was earned lies on top.
        medal.Transform.SiblingIndex = 0;
        _medalWidgets.Add(medal);
        SceneObject.Active = true;
    }

    public void PlayGlare()
    {
        foreach (var medal in _medalWidgets) medal.SelfGlarePlay();
    }

    protected override void OnCreated() => MedalsButton.Clicked.AddListener(OpenTooltip);

    protected override void OnDestroyed()
    {
        if (!MedalsToolTip.IsGone()) MedalsToolTip.SceneObject.Destroy();
    }

    /// <summary>It leaves the row for the table, so that no other row lies over it.</summary>
    private void OpenTooltip()
    {
        var (tooltip, table) = (MedalsToolTip.Rect!, SceneObject.GetComponentInParent<CombatStatisticsWidget>()!.Rect!);
        tooltip.SetParent(table, false);
        tooltip.SetAsLastSibling();
        // Towards the table's middle, where there is room for any number of lines.
        var (own, whole) = (Rect!.ScreenBounds, table.ScreenBounds);
        var opensDown = own.Y + own.W > whole.Y + whole.W;
        tooltip.Pivot = new Vector2(0.5f, opensDown ? 1 : 0);
        tooltip.Position = new Vector3((own.X + own.Z) / 2, opensDown ? own.Y : own.W, 0);
        tooltip.SceneObject.Active = true;
    }
}
