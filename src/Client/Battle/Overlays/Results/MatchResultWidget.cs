/*
 * Announces the result of the battle on a screen that stays inactive until it is played. Play
 * works out the result from the two teams, then sets the texts, the sound and the colours, and
 * last starts the opening. Two sequences run side by side from there: one brings in the screen and
 * its parts, the other the hint to tap and the skip button. What a press on that button does is
 * left to the user of SkipButton.
 */
using System.Numerics;
using Client.Texts;
using Engine;
using Tharn.Common;

namespace Client.Battle.Overlays;

/// <summary>
/// The numbers serve as indices into _colors here and as style numbers in
/// PostCombatStatisticWidget, so a new order needs the authored data changed too.
/// </summary>
public enum MatchResult
{
    Victory = 0,
    Defeat = 1,
    Draw = 2,
}

/// <summary>Says over the last moments of the battle how it ended. Real time counts: the game itself comes to a stop meanwhile.</summary>
public sealed class MatchResultWidget : Component
{
    /// <summary>How one of the results looks.</summary>
    public sealed class MatchResultColor
    {
        public Color GradientColor = Color.White;
        public Color LayoutColor = Color.White;
        public Color ParticlesColor = Color.White;
        public Color TextColor = Color.White;
    }

    private readonly SequenceSlot _tapLoopSequence = new();
    /// <summary>
    /// Not null only while the opening runs; Play uses it to ignore a second call in that time.
    /// </summary>
    private Sequence? _sequence;

    [Authored]
    private Text _resultText = null!;

    [Authored]
    private Text _description = null!;

    [Authored]
    private Text _vs = null!;

    [Authored]
    private Text _tapToClose = null!;

    [Authored]
    private Button _skipButton = null!;

    [Authored]
    private Image? _glow = null;

    [Authored]
    private Image _boxDescription = null!;

    [Authored]
    private Image? _topGradient = null;

    [Authored]
    private Image? _botGradient = null;

    [Authored]
    private Image? _topLine = null;

    [Authored]
    private Image? _botLine = null;

    [Authored]
    private ParticleSystem? _particleSystem = null;

    [Authored]
    private CanvasGroup _screenGroup = null!;

    [Authored]
    private CanvasGroup _resultCanvas = null!;

    [Authored]
    private SceneObject? _soundWin = null;

    [Authored]
    private SceneObject? _soundLose = null;

    [Authored]
    private SceneObject? _soundDraw = null;

    /// <summary>One for each <see cref="MatchResult"/>.</summary>
    [Authored]
    private MatchResultColor[] _colors = [];

    [Authored]
    private TeamMatchResultWidget _allyWidget = null!;

    [Authored]
    private TeamMatchResultWidget _enemyWidget = null!;

    public Button SkipButton => _skipButton;

    public TeamMatchResultWidget AllyWidget => _allyWidget;

    public TeamMatchResultWidget EnemyWidget => _enemyWidget;

    /// <param name="allyTeam">The player's team.</param>
    /// <param name="winTeam">0 where nobody won.</param>
    /// <param name="matchEndReason">Why the match is over.</param>
    public void Play(uint allyTeam, uint winTeam, MatchEndReason matchEndReason)
    {
        if (_sequence is not null) return;
        // The draw is checked first: with a winTeam of 0, a player whose team is also 0 would
        // otherwise count as a winner.
        var result = winTeam == 0 ? MatchResult.Draw : winTeam == allyTeam ? MatchResult.Victory : MatchResult.Defeat;
        Describe(result, matchEndReason);
        // A result without an authored entry keeps the colours the scene already has.
        if ((int)result < _colors.Length) Paint(_colors[(int)result]);
        PlayOpening();
    }

    /// <summary>
    /// Play's sequence makes the object active again after its first second.
    /// </summary>
    protected override void OnCreated() => SceneObject.Active = false;

    protected override void OnDestroyed()
    {
        // Both sequences change parts of this object, and one of them loops without end, so
        // neither may outlive it.
        _sequence?.Kill();
        _tapLoopSequence.Kill();
    }

    private static void Paint(Graphic? graphic, Color color)
    {
        if (graphic is not null) graphic.Color = color;
    }

    private void Describe(MatchResult result, MatchEndReason reason)
    {
        var (header, sound) = result switch
        {
            MatchResult.Victory => ("postcombat.win.header", _soundWin),
            MatchResult.Defeat => ("postcombat.lose.header", _soundLose),
            _ => ("postcombat.draw.header", _soundDraw),
        };
        _resultText.Localize(header);
        // The sound is an object of the scene that gets activated; nothing here deactivates it
        // again.
        if (sound is not null) sound.Active = true;
        // A draw has one text whatever the reason. Otherwise the reason decides, and elimination
        // also needs the side: a victory says that the enemies are dead, a defeat that the allies
        // are. A reason not listed gives null, which hides the box.
        var description = result == MatchResult.Draw ? "postcombat.draw.text" : reason switch
        {
            MatchEndReason.Timeout => "postcombat.timelimit.desc",
            MatchEndReason.Score => "postcombat.pointlimit.desc",
            MatchEndReason.Elimination or MatchEndReason.SpawnTimeout =>
                result == MatchResult.Victory ? "postcombat.enemydead.desc" : "postcombat.alliesdead.desc",
            _ => null,
        };
        _boxDescription.SceneObject.Active = description is not null;
        if (description is not null) _description.Localize(description);
    }

    private void Paint(MatchResultColor look)
    {
        Paint(_glow, look.GradientColor);
        Paint(_topGradient, look.GradientColor);
        Paint(_botGradient, look.GradientColor);
        Paint(_resultText, look.TextColor);
        Paint(_boxDescription, look.LayoutColor);
        Paint(_topLine, look.LayoutColor);
        Paint(_botLine, look.LayoutColor);
        if (_particleSystem is not null) _particleSystem.StartColor = look.ParticlesColor;
    }

    private void PlayOpening()
    {
        var (header, box) = (_resultText.Rect!, _boxDescription.Rect!);
        _screenGroup.Alpha = _resultCanvas.Alpha = _tapToClose.Alpha = _vs.Alpha = 0;
        // Locked until the hint has appeared after 1.7 + 0.2 = 1.9 seconds, so that a press meant
        // for the battle does not skip the result.
        _skipButton.Interactable = false;
        header.LocalScale = new Vector3(4);
        header.AnchoredPosition = Vector2.Zero;
        box.LocalScale = new Vector3(0, 1, 1);
        _tapLoopSequence.Restart().Wait(1.7f).Alpha(_tapToClose, 0.75f, 0.2f).OnComplete(() =>
        {
            _skipButton.Interactable = true;
            // The finished sequence is replaced in its own slot by the endless pulse between 0.75
            // and 0.3, so OnDestroyed has just one slot to stop.
            _tapLoopSequence.Restart().Unscaled().Alpha(_tapToClose, 0.3f, 0.75f).Loop(-1, true);
        });
        // The screen fades in from 1 second, the header shrinks from four times its size from 1.5
        // and moves up from 2.0. The steps with At count from the start of the sequence: the text
        // between the teams comes at 2.1, while the header still moves, and the box at 2.25.
        // Changing an earlier length does not shift these two.
        _sequence = Sequence.New().Unscaled()
            .Wait(1)
            .Call(() => SceneObject.Active = true)
            .Alpha(_screenGroup, 1, 0.5f)
            .Alpha(_resultCanvas, 1, 0.2f).With.Scale(header, 1, 0.2f).Ease(EaseKind.OutBack)
            .Wait(0.3f)
            .Y(header, 264, 0.3f).Ease(EaseKind.OutQuint)
            .At(2.1f).Alpha(_vs, 1, 0.2f)
            .At(2.25f).ScaleX(box, 1, 0.2f).Ease(EaseKind.OutBack)
            .OnComplete(() => _sequence = null);
    }
}
