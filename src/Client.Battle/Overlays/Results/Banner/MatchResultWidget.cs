using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Common;

namespace Client.Battle;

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
    private Image _glow = null!;

    [Authored]
    private Image _boxDescription = null!;

    [Authored]
    private Image _topGradient = null!;

    [Authored]
    private Image _botGradient = null!;

    [Authored]
    private Image _topLine = null!;

    [Authored]
    private Image _botLine = null!;

    [Authored]
    private ParticleSystem _particleSystem = null!;

    [Authored]
    private CanvasGroup _screenGroup = null!;

    [Authored]
    private CanvasGroup _resultCanvas = null!;

    [Authored]
    private SceneObject _soundWin = null!;

    [Authored]
    private SceneObject _soundLose = null!;

    [Authored]
    private SceneObject _soundDraw = null!;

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

    public void SetTeamData(
        TeamMatchResultWidget widget, MatchMode mode, bool isLeader, int score, int playerConnected, int playerEliminated) =>
        widget.SetData(mode, score, isLeader, playerConnected, playerEliminated);

    /// <param name="allyTeam">The player's team.</param>
    /// <param name="winTeam">0 where nobody won.</param>
    /// <param name="matchEndReason">Why the match is over.</param>
    public void Play(uint allyTeam, uint winTeam, MatchEndReason matchEndReason)
    {
        if (_sequence is not null) return;
        var result = MatchResultExtensions.Of(allyTeam, winTeam);
        Describe(result, matchEndReason);
        if ((int)result < _colors.Length) Paint(_colors[(int)result]);
        PlayOpening();
    }

    protected override void OnCreated()
    {
        KeyStep.Add(SceneObject, ReadKeys);
        SceneObject.Active = false;
    }

    protected override void OnDestroyed()
    {
        _sequence?.Kill();
        _tapLoopSequence.Kill();
    }

    private void ReadKeys()
    {
        var input = Runtime.Input;
        if (input.WasPressed(Key.Space) || input.WasPressed(Key.Enter) || input.WasPressed(Key.Escape)) _skipButton.Click();
    }

    private void Describe(MatchResult result, MatchEndReason reason)
    {
        _resultText.Localize(result.HeaderKey());
        (result switch { MatchResult.Victory => _soundWin, MatchResult.Defeat => _soundLose, _ => _soundDraw }).Active = true;
        var description = result.DescriptionKey(reason);
        _boxDescription.SceneObject.Active = description is not null;
        if (description is not null) _description.Localize(description);
    }

    private void Paint(MatchResultColor look)
    {
        _glow.Color = _topGradient.Color = _botGradient.Color = look.GradientColor;
        _boxDescription.Color = _topLine.Color = _botLine.Color = look.LayoutColor;
        _resultText.Color = look.TextColor;
        _particleSystem.StartColor = look.ParticlesColor;
    }

    private void PlayOpening()
    {
        var (header, box) = (_resultText.Rect!, _boxDescription.Rect!);
        _screenGroup.Alpha = _resultCanvas.Alpha = _tapToClose.Alpha = _vs.Alpha = 0;
        _skipButton.Interactable = false;
        header.LocalScale = new Vector3(4);
        header.AnchoredPosition = Vector2.Zero;
        box.LocalScale = new Vector3(0, 1, 1);
        _tapLoopSequence.Restart().Wait(1.7f).Alpha(_tapToClose, 0.75f, 0.2f).OnComplete(() =>
        {
            _skipButton.Interactable = true;
            _tapLoopSequence.Restart().Unscaled().Alpha(_tapToClose, 0.3f, 0.75f).Loop(-1, true);
        });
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
