/*
 * Animates the wait for a match and then the moment it is found. OnCreated notes the start time
 * and sets the texts, OnEnabled starts three endless loops, and OnUpdate writes the elapsed time.
 * GameFound is the one-way switch: it ends the loops, plays a closing sequence and finally raises
 * AnimationIsEnd, which the owner can poll. Each animation has its own slot, so restarting one
 * leaves the others alone.
 */
using Client.Kit;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>Rings that swing around a clock while a match is looked for, and close around a tick once it is found.</summary>
public sealed class GameSearchWidget : UiAnimation
{
    private const float FoundPause = 2;

    public Button CancelButton = null!;
    public Text SubHeader = null!;

    private readonly SequenceSlot _pulse = new();
    private readonly SequenceSlot _swing = new();
    private readonly SequenceSlot _fillCycle = new();
    private readonly SequenceSlot _gameFoundSequence = new();

    [Authored]
    private Text _header = null!, _timer = null!, _hint = null!;

    [Authored]
    private Image _colorPart = null!, _recoloringPart = null!, _smallRing = null!, _middleRing = null!;

    [Authored]
    private Image _gradient = null!, _iconCheck = null!;

    [Authored]
    private List<Image> _deco = [];

    /// <summary>Says that the client is on its way into the match.</summary>
    [Authored]
    private SceneObject _connection = null!;

    [Authored]
    private Color _middleRingFoundColor, _smallRingFoundColor, _gradientSearchingColor, _gradientFoundColor;

    /// <summary>Keys of texts, of which one is shown.</summary>
    [Authored, Names(Named.Text)]
    private List<string> _hints = [];

    private double _startTime;
    /// <summary>
    /// Starts at -1 so that second 0 also counts as a change and gets written.
    /// </summary>
    private int _shownSeconds = -1;
    private bool _isFound;

    /// <summary>
    /// Turns true about 2.5 seconds after GameFound, half a second of animation and then
    /// FoundPause, and is not reset.
    /// </summary>
    public bool AnimationIsEnd { get; private set; }

    /// <summary>There is no way back to searching, so only the first call counts.</summary>
    public void GameFound()
    {
        if (_isFound) return;
        _isFound = true;
        SetHeader(LocalizationKeys.GameSearchingGameFound, 1, 0.7f);
        // The loops must stop before the new sequence starts, since the fill cycle drives the same
        // two fills that are emptied below.
        KillAll();
        CancelButton.SceneObject.Active = _timer.SceneObject.Active = false;
        _iconCheck.SceneObject.Active = _connection.Active = true;
        _iconCheck.Transform.LocalScale = default;
        var found = Restart(_gameFoundSequence).Unscaled().Scale(_iconCheck.Transform, 1, 0.5f).Ease(EaseKind.OutBack)
            .With.Color(_middleRing, _middleRingFoundColor, 0.5f).With.Color(_smallRing, _smallRingFoundColor, 0.5f)
            .With.Color(_gradient, _gradientFoundColor, 0.3f).With.Fill(_colorPart, 0, 0.3f).With.Fill(_recoloringPart, 0, 0.3f);
        foreach (var image in _deco) found.With.Fill(image, 0, 0.5f);
        found.Wait(FoundPause).Call(() => AnimationIsEnd = true);
    }

    protected override void OnCreated()
    {
        _startTime = Clock.UnscaledTime;
        if (_hints.Count > 0) _hint.Localize(_hints.RandomElement());
        SetHeader(LocalizationKeys.GameSearchingSearch, 0.65f, 0.4f);
        _gradient.Color = _gradientSearchingColor;
    }

    protected override void OnEnabled()
    {
        // Enabling the widget again after the match is found must not bring the search loops back.
        if (_isFound) return;
        Restart(_pulse).Unscaled().Loop()
            .Scale(_timer.Transform, 1.1f, 0.5f).Ease(EaseKind.InQuint).Scale(_timer.Transform, 1, 0.5f).Ease(EaseKind.OutQuint);
        Swing();
        CycleFill();
    }

    protected override void OnUpdate()
    {
        var seconds = (int)(Clock.UnscaledTime - _startTime);
        // The text is rebuilt only when the whole second changes, not on each frame.
        if (seconds == _shownSeconds) return;
        _shownSeconds = seconds;
        // Minutes wrap after an hour: 125 seconds give "02 : 05", and so do 3725.
        _timer.Value = $"{seconds / 60 % 60:d2} : {seconds % 60:d2}";
    }

    private void SetHeader(string key, float alpha, float subHeaderAlpha)
    {
        _header.Localize(key);
        (_header.Alpha, SubHeader.Alpha) = (alpha, subHeaderAlpha);
    }

    /// <summary>
    /// The angles are targets, not steps: from -80 to 120 the ring turns by 200 degrees. One round
    /// takes 3.9 seconds and ends at 0, where the next begins, so the loop has no jump.
    /// </summary>
    private void Swing()
    {
        var (swing, ring) = (Restart(_swing).Unscaled().Loop(), new Dial(_middleRing));
        ring.Turn(swing, 30, 0.8f);
        ring.Turn(swing, 0, 0.2f);
        ring.Turn(swing, -80, 0.3f).Wait(0.3f);
        ring.Turn(swing, 120, 0.8f).Wait(0.5f);
        ring.Turn(swing, 60, 0.5f);
        ring.Turn(swing, 0, 0.5f);
    }

    /// <summary>The ring runs empty, rests, fills again and rests.</summary>
    private void CycleFill()
    {
        // Emptying ends at 2.05 seconds, and half a second of rest follows. Refilling ends at 3.8,
        // and the last wait closes the round at 4.3.
        const float refill = 2.55f;
        var (cycle, ring, part) = (Restart(_fillCycle).Unscaled().Loop(), new Dial(_smallRing), new Dial(_recoloringPart));
        cycle.Fill(_recoloringPart, 0, 2).Ease(EaseKind.Linear)
            .At(0.05f).Fill(_colorPart, 0.02f, 1.95f).Ease(EaseKind.Linear).At(2).Fill(_colorPart, 0, 0.05f).Ease(EaseKind.Linear);
        ring.Turn(cycle.At(0), -180, 0.8f);
        // From -180 to 360 is one and a half turns, timed to end at 2 seconds, together with the
        // emptying of the recoloring part.
        ring.Turn(cycle.At(0.8f), 360, 1.2f);
        part.Turn(cycle.At(0.8f), 180, 1.2f);
        ring.Turn(cycle.At(refill), 0, 1.2f);
        part.Turn(cycle.At(refill), 0, 1.2f);
        cycle.At(refill).Fill(_recoloringPart, 1, 1.2f).Ease(EaseKind.Linear).At(refill).Fill(_colorPart, 0.98f, 1.2f).Ease(EaseKind.Linear)
            .Fill(_colorPart, 1, 0.05f).Ease(EaseKind.Linear).Wait(0.5f);
    }

    /// <summary>Turns a picture by degrees that may add up to more than half a turn, which a rotation can't tell.</summary>
    private sealed class Dial(Image image)
    {
        /// <summary>
        /// Starts at 0 whatever rotation the picture has, so a new Dial begins its first turn from
        /// there.
        /// </summary>
        private float _degrees;

        /// <summary>
        /// Number and rotation are written together, so the next turn starts from the angle the
        /// last one reached. Returns the sequence so that a wait can follow.
        /// </summary>
        public Sequence Turn(Sequence sequence, float degrees, float seconds) => sequence.Number(
            () => _degrees, value => image.Transform.LocalRotation = Rotations.FromEuler(0, 0, _degrees = value), degrees, seconds, image);
    }
}
