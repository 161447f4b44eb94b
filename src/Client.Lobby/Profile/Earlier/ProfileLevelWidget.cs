/*
 * Shows a creature's level either as a bar with numbers or as a header with a line of words.
 * SetLevel writes the level and picks ShowBar, ShowMaxGrade or ShowText by state. ShowBar compares
 * the state and level of its last call with the new ones to decide whether the bar jumps or first
 * runs full. Swipe clears that memory, so call it before SetLevel when the creature changes.
 */
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>
/// The numbers of the first three are also style indexes for the subheader, so reordering them
/// changes colours.
/// </summary>
public enum ProfileLevelState
{
    RankUpToContinue = 0,
    ConfirmationRankUp = 1,
    CanLevelUpAfterPurchase = 2,
    Default = 3,
    MaxGrade = 4,
}

/// <summary>
/// The number is used as the style index of the bar as well.
/// </summary>
public enum ExpState
{
    Default = 0,
    NewLevelPreview = 1,
}

/// <summary>
/// A creature's level with a bar, or with words where it can't grow. Only templates of the earlier creature room carry it.
/// </summary>
public sealed class ProfileLevelWidget : UiAnimation
{
    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _loopBarSequence = new();

    [Authored]
    private Button _tooltipButton = null!;

    [Authored]
    private SceneObject _tooltip = null!;

    [Authored]
    private Slider _expBar = null!;

    [Authored]
    private BaseStyleComponent[] _styles = [];

    [Authored]
    private SceneObject _glow = null!;

    [Authored]
    private Text _level = null!;

    [Authored]
    private Text _maxExpValue = null!;

    [Authored]
    private Text _currentExpValue = null!;

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _subheader = null!;

    [Authored]
    private BaseStyleComponent _subheaderColor = null!;

    [Authored]
    private BaseStyleComponent _fillColor = null!;

    [Authored]
    private Image _loopAnimatedPreviewLevelUpBar = null!;

    /// <summary>
    /// What ShowBar showed last; the other two displays leave both fields as they are.
    /// </summary>
    private ExpState _expState;
    private int _currentLevel;

    /// <summary>Another creature is shown next.</summary>
    public void Swipe() => (_expState, _currentLevel) = (default, 0);

    /// <summary>
    /// A preview shows the level to come: level 7 is written as "07" by default and as "08" in a
    /// preview.
    /// </summary>
    public void SetLevel(ProfileLevelState state, int level, TharnRank rank, ExpState expState, int current, int maximum)
    {
        _level.Write(expState == ExpState.Default ? level : level + 1, "00");
        if (state == ProfileLevelState.Default) ShowBar(current, maximum, expState, level);
        else if (state == ProfileLevelState.MaxGrade) ShowMaxGrade();
        else ShowText(state, rank, level + 10);
    }

    protected override void OnCreated() => _tooltipButton.Clicked.AddListener(() => _tooltip.Active = true);

    private void ShowBar(int current, int maximum, ExpState expState, int level)
    {
        var isPreview = expState == ExpState.NewLevelPreview;
        Switch(hasBar: true, hasValues: true, hasSubheader: false);
        _maxExpValue.Value = " / " + NumericFormatExtension.Format(maximum);
        // A preview shows the maximum as reached, whatever current is.
        _currentExpValue.WriteAmount(isPreview ? maximum : current);
        _header.Localize(isPreview ? "profile.level_up" : "profile.level");
        Style((int)expState, 0);
        _glow.Active = isPreview || current == maximum;
        // Runs on entering the preview, so that further calls during it don't restart the pulse.
        if (isPreview && _expState != expState) Preview();
        // 30 of 120 gives 0.25. A maximum of 0 counts as full, which also avoids dividing by zero.
        var share = maximum > 0 ? (float)current / maximum : 1;
        // The bar runs full only when level and state both differ. Going from a preview at level 7
        // to the default at level 8 does so; a new level without a preview is set at once.
        if (level == _currentLevel || expState == _expState)
        {
            _expBar.Value = share;
        }
        else
        {
            _loopBarSequence.Kill();
            // Fills to the end over 0.7 seconds, holds for 0.5, then drops to the share of the new
            // level.
            Restart(_sequence).Value(_expBar, 1, 0.7f).Ease(EaseKind.OutQuad).Wait(0.5f).Call(() => _expBar.Value = share);
        }

        (_expState, _currentLevel) = (expState, level);
    }

    /// <summary>
    /// Makes the current number hop by 9 units and pulses the extra bar between 0.18 and 0.36 alpha
    /// until _loopBarSequence is killed or restarted.
    /// </summary>
    private void Preview()
    {
        Restart(_sequence).Y(_currentExpValue.Rect!, -9, 0.05f).Y(_currentExpValue.Rect!, 0, 0.15f).Ease(EaseKind.OutBack);
        _loopAnimatedPreviewLevelUpBar.Alpha = 0.18f;
        Restart(_loopBarSequence).Alpha(_loopAnimatedPreviewLevelUpBar, 0.36f, 1).Alpha(_loopAnimatedPreviewLevelUpBar, 0.18f, 1).Loop();
    }

    private void ShowMaxGrade()
    {
        Switch(hasBar: true, hasValues: false, hasSubheader: false);
        Style(0, 1);
        _header.Localize("profile.level_max.header");
        (_expBar.Value, _glow.Active) = (1, false);
    }

    private void ShowText(ProfileLevelState state, TharnRank rank, int lastLevel)
    {
        Switch(hasBar: false, hasValues: false, hasSubheader: true);
        foreach (var style in _styles) style.ApplyStyle(0);
        // For a rank up the number is the rank's value times 10 plus 10, so a rank of value 2
        // gives 30.
        var (header, subheader, level) = state switch
        {
            ProfileLevelState.RankUpToContinue => ("profile.rank_max.header", "profile.rank_max.subheader", 0),
            ProfileLevelState.ConfirmationRankUp => ("profile.rank_up.header", "profile.rank_up.subheader", ((int)rank * 10) + 10),
            _ => ("profile.level", "profile.level_up.prohibit", lastLevel),
        };
        _header.Localize(header, rank);
        _subheader.Localize(subheader, level);
        // State is 0, 1 or 2 here, since SetLevel sends the other two elsewhere.
        _subheaderColor.ApplyStyle((int)state);
    }

    private void Switch(bool hasBar, bool hasValues, bool hasSubheader)
    {
        (_expBar.SceneObject.Active, _subheader.SceneObject.Active) = (hasBar, hasSubheader);
        _maxExpValue.SceneObject.Active = _currentExpValue.SceneObject.Active = hasValues;
    }

    private void Style(int look, int fill)
    {
        foreach (var style in _styles) style.ApplyStyle(look);
        _fillColor.ApplyStyle(fill);
    }
}
