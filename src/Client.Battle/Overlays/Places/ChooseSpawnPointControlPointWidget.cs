using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A capture tower on the large map. Those of the own team pulse and can be chosen, also by the key of their letter.</summary>
public sealed class ChooseSpawnPointControlPointWidget : Component, IChooseSpawnPointControlPointWidget
{
    private const float NearlyTaken = 0.05f;
    private const float OthersAlpha = 0.5f;

    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _chooseSequence = new();
    private readonly SequenceSlot _rindSequence = new();

    /// <summary>The tower itself, as on every map.</summary>
    [Authored]
    private MinimapControlPointWidget _marker = null!;

    [Authored]
    private Image _point = null!;

    /// <summary>A word that rises when the tower is taken.</summary>
    [Authored]
    private Text _captured = null!;

    [Authored]
    private Color _allyColor = Color.Blue;

    [Authored]
    private Color _enemyColor = Color.Red;

    [Authored]
    private Image _selector = null!;

    [Authored]
    private Image _ring = null!;

    [Authored]
    private Button _button = null!;

    [Authored]
    private Color _selectedColor = Color.White;

    [Authored]
    private CanvasGroup _group = null!;

    [Authored]
    private SceneObject? _tutorial = null;

    private ComponentPool<ChooseSpawnPointControlPointWidget>? _pool;
    private Key _key;
    private bool _isCaptured;
    private bool _isSelected;
    private bool _animationIsPlaying;

    public uint PointId { get; set; }

    public Button ButtonSelect => _button;

    public void SetPool(ComponentPool<ChooseSpawnPointControlPointWidget> pool) => _pool = pool;

    public void SetSettings(string pointName, Vector2 position)
    {
        SceneObject.Active = true;
        Rect!.AnchoredPosition = position;
        _marker.SetSettings(pointName, Vector2.Zero);
        _key = pointName is [>= 'A' and <= 'Z' and var letter] ? Key.A + (letter - 'A') : Key.None;
    }

    public void WidgetUpdate(bool captured, bool captureAllyTeam, float captureProgress)
    {
        _marker.WidgetUpdate(captured, captureAllyTeam, captureProgress);
        if (_isSelected) _point.Color = _selectedColor;
        _captured.Color = (captureAllyTeam ? _allyColor : _enemyColor).WithAlpha(_captured.Alpha);
        _group.Alpha = captureAllyTeam ? 1 : OthersAlpha;
        SetCanBeSelected(captured && captureAllyTeam);
        var left = Math.Abs(captureProgress - 1);
        if (left > NearlyTaken)
        {
            _isCaptured = false;
        }
        else if (left > 0 && !_isCaptured)
        {
            _isCaptured = true;
            PlayCaptured();
        }
    }

    public void Select()
    {
        _isSelected = true;
        SelectionRing.Play(_chooseSequence, _selector);
    }

    public void Deselect()
    {
        _isSelected = false;
        SelectionRing.Stop(_chooseSequence, _selector);
    }

    public void SetTutorial(bool showTutorial)
    {
        if (_tutorial is { } hint) hint.Active = showTutorial;
    }

    public void Dispose() => _pool?.Return(this);

    protected override void OnCreated() => KeyStep.Add(SceneObject, ReadKey);

    protected override void OnDestroyed()
    {
        _sequence.Kill();
        _chooseSequence.Kill();
        _rindSequence.Kill();
    }

    private void ReadKey()
    {
        if (Runtime.Input.WasPressed(_key)) _button.Click();
    }

    private void SetCanBeSelected(bool can)
    {
        if (can == _animationIsPlaying) return;
        _animationIsPlaying = can;
        _ring.SceneObject.Active = can;
        _rindSequence.Kill();
        if (!can) return;
        _ring.Color = Color.White.WithAlpha(0);
        _ring.Transform.LocalScale = Vector3.One;
        RingWidgetAnimation.Pulse(_rindSequence.Restart(), _ring);
    }

    private void PlayCaptured()
    {
        var rect = _captured.Rect!;
        rect.AnchoredPosition = new Vector2(0, 50);
        _captured.SceneObject.Active = true;
        _captured.Alpha = 0;
        _sequence.Restart()
            .Alpha(_captured, 1, 0.1f).With.Y(rect, 90, 1).Ease(EaseKind.OutBack)
            .Alpha(_captured, 0, 0.1f)
            .Call(() => _captured.SceneObject.Active = false);
    }
}
