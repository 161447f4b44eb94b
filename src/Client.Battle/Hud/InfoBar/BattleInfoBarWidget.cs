using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Common;

namespace Client.Battle;

/// <summary>The parts of the bar along the top; <see cref="BattleInfoBarWindow"/> fills them.</summary>
public sealed class BattleInfoBarWidget : Component
{
    private readonly SequenceSlot _timerSequence = new();

    public TokensWidget TokensWidget = null!;
    public ScoreWidget AllyScore = null!;
    public ScoreWidget EnemyScore = null!;
    public Image? LeagueIcon;
    public Text? PlayerName;
    public Text? PlayerLevel;
    public ColorStyleComponent? PlayerLevelStyle;
    public Text Time = null!;
    public Text? TimeLarge;
    public Text? Goal;
    public Color DefaultTimeColor = Color.White;
    public Color DrawTimeColor = Color.White;
    public Button? MenuButton;
    public Button? Settings;
    public Button? Close;
    public SceneObject? BattleInfo;
    public SceneObject? LargeTime;
    public ModeTipsWidget? ModeTipsWidget;
    public SceneObject? TokensRoot;
    public SceneObject? AllyLivesRoot;
    public SceneObject? EnemyLivesRoot;
    public ColorStyleComponent? AllyLifePrefab;
    public ColorStyleComponent? EnemyLifePrefab;

    public void TimerPlay()
    {
        if (_timerSequence.Current is null) _timerSequence.Restart().Scale(Time.Transform, 1.1f, 0.5f).Loop(-1, true);
    }

    public void TimerStop()
    {
        _timerSequence.Kill();
        Time.Transform.LocalScale = Vector3.One;
    }
}

/// <summary>Says before the battle what it is about.</summary>
public sealed class ModeTipsWidget : Component
{
    [Authored]
    private Text _title = null!;

    [Authored]
    private Text _description = null!;

    [Authored]
    private SceneObject _root = null!;

    public void SetData(MatchMode mode, int maxScore)
    {
        if (mode == MatchMode.Elimination)
        {
            _title.Localize(LocalizationKeys.BattleElimination);
            _description.Localize(LocalizationKeys.BattleEliminationDescHud, maxScore);
        }
        else if (mode == MatchMode.Conquest)
        {
            _title.Localize(LocalizationKeys.BattleConquest);
            _description.Localize(LocalizationKeys.BattleConquestDescHud, maxScore);
        }
    }

    public void ShowTips(bool show) => _root.Active = show;
}

/// <summary>Unfolds the tips each time they are shown.</summary>
public sealed class ModeTipsAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private RectTransform _deco = null!;

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _text = null!;

    protected override void OnEnabled()
    {
        _rect.LocalScale = Vector3.UnitX;
        _deco.LocalScale = Vector3.UnitY;
        _header.Alpha = _text.Alpha = 0;
        Restart(_sequence)
            .Wait(0.2f)
            .Scale(_deco, 1, 0.2f).Ease(EaseKind.OutQuad)
            .Scale(_rect, 1, 0.2f).Ease(EaseKind.OutBack).With.Alpha(_header, 1, 0.2f).With.Alpha(_text, 1, 0.3f);
    }
}
