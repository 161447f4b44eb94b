using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A badge grows, sparks light up around it, then the new level strikes.</summary>
public sealed class PlayerLevelUpAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sequenceGlow = new();
    private readonly SequenceSlot _tapLoopSequence = new();
    private readonly SequenceSlot _idleSequence = new();

    [Authored]
    private Image _bg = null!;

    [Authored]
    private RectTransform _segmentsContainer = null!;

    [Authored]
    private RectTransform _marksContainer = null!;

    /// <summary>The badge.</summary>
    [Authored]
    private RectTransform _firstCircle = null!;

    [Authored]
    private CanvasGroup _firstCircleCanvasGroup = null!;

    [Authored]
    private Image _secondCircle = null!;

    [Authored]
    private Image _thirdCircle = null!;

    [Authored]
    private Image _layoutGlow = null!;

    [Authored]
    private Image _glow = null!;

    [Authored]
    private Image _glow2 = null!;

    [Authored]
    private Text _number = null!;

    [Authored]
    private Text _numberFade = null!;

    [Authored]
    private Text _level = null!;

    [Authored]
    private Button _tapToClose = null!;

    [Authored]
    private Text _tapToCloseText = null!;

    /// <summary>The sparks, in the order in which they light up.</summary>
    [Authored]
    private LevelUpSegmentAnimation[] _segment = [];

    [Authored]
    private LevelUpMarkAnimation[] _markL = [];

    [Authored]
    private LevelUpMarkAnimation[] _markR = [];

    /// <summary>Seconds from one spark to the next.</summary>
    [Authored]
    private float _interval = 0.05f;

    protected override void OnEnabled()
    {
        _tapToClose.Interactable = false;
        _tapToCloseText.Alpha = _number.Alpha = _level.Alpha = _numberFade.Alpha = _firstCircleCanvasGroup.Alpha = 0;
        _secondCircle.Alpha = _thirdCircle.Alpha = _glow2.Alpha = _layoutGlow.Alpha = _glow.Alpha = 0;
        _bg.Alpha = 0.5f;
        _numberFade.Transform.LocalScale = Vector3.One;
        _number.Transform.LocalScale = _level.Transform.LocalScale = new Vector3(3);
        _firstCircle.LocalScale =
            _thirdCircle.Transform.LocalScale = _glow.Transform.LocalScale = _marksContainer.LocalScale = Vector3.Zero;
        _secondCircle.Transform.LocalScale = new Vector3(1.4f, 1.4f, 1);
        Restart(_tapLoopSequence).Wait(2.8f).Alpha(_tapToCloseText, 0.75f, 0.2f).Call(this, static self => self.AskToGoOn());
        Restart(_sequence)
            .Alpha(_bg, 1, 0.1f).Ease(EaseKind.OutQuad)
            .At(0.3f).Call(this, static self => self.LightSparks())
            .Scale(_thirdCircle.Transform, 1, 0.2f).With.Alpha(_thirdCircle, 0.2f, 0.2f).With.Scale(_firstCircle, 1, 0.15f)
            .With.Alpha(_firstCircleCanvasGroup, 1, 0.15f).With.Scale(_glow.Transform, 1, 0.2f).With.Alpha(_glow, 0.3f, 0.2f)
            .At(0.5f).Scale(_secondCircle.Transform, 1, 0.15f).With.Alpha(_secondCircle, 0.15f, 0.15f)
            .At(0.46f).ShakeScale(_firstCircle, 1.1f, new Vector3(0.01f), 18, fades: false)
            .At(1.6f).Call(this, static self => self.StartIdle())
            .Scale(_marksContainer, 1, 0.15f).With.Alpha(_layoutGlow, 0.6f, 0.1f).With.Alpha(_number, 1, 0.15f)
            .With.Scale(_number.Transform, 1, 0.15f).Ease(EaseKind.OutBack)
            .At(1.75f).Call(this, static self => self._numberFade.Alpha = 0.75f)
            .Alpha(_level, 1, 0.15f).With.Scale(_level.Transform, 1, 0.15f).Ease(EaseKind.OutBack)
            .With.Scale(_numberFade.Transform, 1.5f, 0.2f).With.Alpha(_numberFade, 0, 0.2f)
            .At(1.8f).Alpha(_glow2, 0.1f, 1).With.PunchScale(_firstCircle, new Vector3(0.3f, 0.3f, 0), 0.2f, 10, 0)
            .At(2.8f).Call(this, static self => self.FlashMarks());
    }

    private void AskToGoOn()
    {
        _tapToClose.Interactable = true;
        Restart(_tapLoopSequence).Alpha(_tapToCloseText, 0.3f, 1).Loop(yoyo: true);
    }

    private void LightSparks()
    {
        for (var index = 0; index < _segment.Length; index++) _segment[index].Show(index * _interval);
    }

    private void StartIdle()
    {
        (_glow.Alpha, _glow.Transform.LocalScale) = (0.5f, Vector3.One);
        Restart(_sequenceGlow).Alpha(_glow, 0.75f, 1.35f).With.Scale(_glow.Transform, 0.75f, 1.35f).Loop(yoyo: true);
        Restart(_idleSequence).RotateBy(_segmentsContainer, new Vector3(0, 0, -360), 50).Ease(EaseKind.Linear).Loop();
        for (var index = 0; index < _segment.Length; index++) _segment[index].Punch(0.1f + (0.2f * index));
    }

    private void FlashMarks()
    {
        for (var index = 0; index < _markL.Length; index++) _markL[index].Flash(0.1f * index);
        for (var index = 0; index < _markR.Length; index++) _markR[index].Flash(0.1f * index);
    }
}

/// <summary>One spark around the badge.</summary>
public sealed class LevelUpSegmentAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sequenceIdle = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private Image _image = null!;

    /// <summary>How bright it is at its brightest.</summary>
    [Authored]
    private float _light = 0.25f;

    public void Show(float delay) => Restart(_sequence)
        .Wait(delay).Scale(_rect, 1, 0.2f).Ease(EaseKind.OutBack).With.Alpha(_image, _light, 0.1f).Alpha(_image, _light * 0.7f, 0.3f);

    /// <param name="strength">Also how long it takes.</param>
    public void Punch(float strength) => Restart(_sequence)
        .PunchScale(_rect, new Vector3(0.1f * strength), 0.3f * strength, 12, 0.3f).With.Alpha(_image, _light, 0.3f).Ease(Ease.Flash(2))
        .Call(this, static self => self.Idle());

    protected override void OnEnabled() => (_rect.LocalScale, _image.Alpha) = (new Vector3(1, 1.3f, 1), 0);

    private void Idle() => Restart(_sequenceIdle).Wait(2).Alpha(_image, _light, 0.7f).Ease(Ease.Flash(2)).Loop();
}

/// <summary>A mark beside the badge that flashes now and then.</summary>
public sealed class LevelUpMarkAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _image = null!;

    public void Flash(float delay) =>
        Restart(_sequence).Wait(delay).Alpha(_image, 0.75f, 0.2f).Ease(Ease.Flash(2)).Wait(5.7f - delay).Loop();

    protected override void OnEnabled() => _image.Alpha = 0.25f;
}
