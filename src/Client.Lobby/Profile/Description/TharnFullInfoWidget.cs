using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Tells a creature's story: who it is, how far it has grown, and what its family can do.</summary>
public sealed class TharnFullInfoWidget : Component
{
    public SlidingPanel Animation = null!;
    public Button FactionInfoButton = null!;
    public Button AllFactionInfoButton = null!;

    [Authored]
    private Text _tharnName = null!;

    [Authored]
    private Text _description = null!;

    [Authored]
    private Text _features = null!;

    [Authored]
    private Text _factionName = null!;

    [Authored]
    private Image _factionIcon = null!;

    [Authored]
    private TharnFullInfoStatWidget _attackStat = null!;

    [Authored]
    private TharnFullInfoStatWidget _defenceStat = null!;

    [Authored]
    private TharnFullInfoStatWidget _vulnerabilityStat = null!;

    [Authored]
    private TharnFullInfoStatWidget _efficacyStat = null!;

    [Authored]
    private Text _currentRank = null!;

    [Authored]
    private BaseStyleComponent _currentRankStyle = null!;

    [Authored]
    private Text _currentLevel = null!;

    /// <summary>Goes along the ranks.</summary>
    [Authored]
    private Slider _progress = null!;

    [Authored]
    private Text _progressLevel = null!;

    /// <summary>On its way, ready for the next rank, as far as it can get.</summary>
    [Authored]
    private BaseStyleComponent _progressStyle = null!;

    /// <summary>One for each rank there is.</summary>
    [Authored]
    private RankInfoWidget[] _ranks = [];

    [Authored]
    private SceneObject _isBoughtObject = null!;

    [Authored]
    private SceneObject _isNotBoughtObject = null!;

    /// <summary>Why it does not grow further for now.</summary>
    [Authored]
    private Text _maxLevelText = null!;

    [Authored]
    private SceneObject _faction = null!;

    public void SetView(
        string? nameKey, string? descriptionKey, TharnViewModel tharn, RankProgression progression, FactionSettings? faction)
    {
        _tharnName.Localize(nameKey);
        _description.Localize(descriptionKey);
        _isBoughtObject.Active = tharn.Lock.IsUnLocked && !tharn.IsMaxLevelInRank;
        _isNotBoughtObject.Active = tharn.Lock.IsLocked;
        _maxLevelText.SceneObject.Active = tharn.IsMaxLevelInRank;
        _maxLevelText.Localize(tharn.IsMaxLevelInProgression ? "tharn.core.limit.reached" : "tharn.core.rankup.available");
        _currentRank.Localize("dropteam.tharnrank.1", tharn.Rank);
        _currentRankStyle.ApplyStyle((int)tharn.Rank);
        _currentLevel.Localize("tooltip.tharn.lvl", tharn.Level);
        _progressLevel.Write(tharn.Level);
        _progressStyle.ApplyStyle(tharn.IsMaxLevelInProgression ? 2 : tharn.IsMaxLevelInRank ? 1 : 0);
        ShowRanks(tharn, progression);
        InitFaction(faction);
    }

    private void ShowRanks(TharnViewModel tharn, RankProgression progression)
    {
        var (start, steps) = (progression.MinLevel, (float)Math.Max(progression.MaxLevel - progression.MinLevel, 1));
        _progress.SceneObject.Active = progression.Ranks.Count > 0;
        _progress.Value = (tharn.Level - start) / steps;
        foreach (var rank in _ranks) rank.SceneObject.Active = false;
        foreach (var levels in progression.Ranks.Where(levels => levels.Rank < _ranks.Length))
        {
            // The step into a rank belongs to it.
            _ranks[levels.Rank].Show(
                levels, Math.Max(levels.First - 1 - start, 0) / steps, (levels.Last - start) / steps, tharn.Rank, _progress.Value);
        }
    }

    private void InitFaction(FactionSettings? faction)
    {
        _faction.Active = faction is { HasFaction: true };
        if (faction is not { HasFaction: true }) return;
        _factionName.Localize(faction.FactionName);
        _factionIcon.Sprite = faction.SmallIcon;
        if (faction.UiSettings is not { } ui) return;
        _features.Localize(ui.Features);
        _attackStat.SetData(ui.AttackIcon, ui.AttackName, ui.AttackDescription);
        _defenceStat.SetData(ui.DefenceIcon, ui.DefenceName, ui.DefenceDescription);
        if (ui.VulnerabilityFaction?.UiSettings is { } stronger)
            _vulnerabilityStat.SetData(stronger.AttackIcon, ui.WeakVs, ui.Vulnerability);
        if (ui.EfficacyFaction?.UiSettings is { } weaker) _efficacyStat.SetData(weaker.DefenceIcon, ui.StrongVs, ui.Efficacy);
    }
}

/// <summary>One thing that a family of creatures can do.</summary>
public sealed class TharnFullInfoStatWidget : Component
{
    [Authored]
    private Image _icon = null!;

    [Authored]
    private Text _name = null!;

    [Authored]
    private Text _description = null!;

    public void SetData(Sprite? icon, string nameKey, string descriptionKey)
    {
        if (icon is not null) _icon.Sprite = icon;
        _name.Localize(nameKey);
        _description.Localize(descriptionKey);
    }
}

/// <summary>A rank's stretch of a creature's way.</summary>
public sealed class RankInfoWidget : Component
{
    private const float Gap = 6;

    /// <summary>0 for ranks to come, then by rank.</summary>
    [Authored]
    private BaseStyleComponent _color = null!;

    /// <summary>As long as the creature has come.</summary>
    [Authored]
    private RectTransform _fill = null!;

    [Authored]
    private Text _rankName = null!;

    [Authored]
    private Text _rankLevels = null!;

    /// <param name="from">As a share of the whole way.</param>
    /// <param name="to">As a share of the whole way.</param>
    /// <param name="reached">The creature's rank.</param>
    /// <param name="place">Where it stands, as a share of the whole way.</param>
    public void Show(RankLevels levels, float from, float to, TharnRank reached, float place)
    {
        SceneObject.Active = true;
        (Rect!.AnchorMin, Rect.AnchorMax) = (new Vector2(from, Rect.AnchorMin.Y), new Vector2(to, Rect.AnchorMax.Y));
        (Rect.AnchoredPosition, Rect.SizeDelta) = (Rect.AnchoredPosition with { X = 0 }, Rect.SizeDelta with { X = from > 0 ? -Gap : 0 });
        _color.ApplyStyle((int)reached < levels.Rank ? 0 : levels.Rank + 1);
        var share = (int)reached == levels.Rank && to > from ? Math.Clamp((place - from) / (to - from), 0, 1) : 1;
        _fill.AnchorMax = new Vector2(share, 1);
        _rankName.Localize("dropteam.tharnrank.1", (TharnRank)levels.Rank);
        if (levels.First == levels.Last) _rankLevels.Localize("tooltip.tharn.lvl", levels.First);
        else _rankLevels.Localize("tharn.core.rank.levels", levels.First, levels.Last);
    }
}
