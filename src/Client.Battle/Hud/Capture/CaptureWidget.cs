using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The capture point on which the player stands.</summary>
public sealed class CaptureWidget : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    public Text PointName = null!;
    public Image Center = null!;
    public Image RoundProgressBar = null!;
    public Image RoundProgressBarBG = null!;
    public PointEventWidget CapturedEventWidget = null!;
    public PointEventWidget ContestedEventWidget = null!;
    public PointEventWidget CapturingEventWidget = null!;
    public PointEventWidget HealingEventWidget = null!;
    public CapturePointAnimation Animation = null!;
    public SceneObject ProgressBar = null!;
    public Transform Indicator = null!;
    public ColorStyleComponent[] WeakSpots = [];

    /// <summary>Each side's tower has a shape of its own.</summary>
    public SpriteStyleComponent[] Shapes = [];

    private bool _isActive;

    public void SetActive(bool active)
    {
        if (active != _isActive)
        {
            _isActive = active;
            if (active) Show();
            else Hide();
        }

        TakeNews(active);
    }

    private void Show()
    {
        SceneObject.Active = true;
        Indicator.LocalScale = Vector3.Zero;
        Restart(_sequence).Scale(Indicator, 1, 0.2f);
        if (Animation.BarIsShown) Animation.Show();
    }

    private void Hide()
    {
        Restart(_sequence).Scale(Indicator, 1.1f, 0.05f).Scale(Indicator, 0, 0.05f).Hide(SceneObject);
        Animation.SetTowerHp(0, false, 2);
    }
}

/// <summary>The bar of the tower's health, while somebody holds it.</summary>
public sealed class CapturePointAnimation : Component
{
    private const float LeastChange = 0.0001f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private SceneObject _tower = null!;

    [Authored]
    private BaseStyleComponent _hpBarColor = null!;

    [Authored]
    private Image _hpBar = null!;

    [Authored]
    private RectTransform _rectBar = null!;

    private float _towerHp;
    private StyleComponentWithCache _hpBarColorCache = null!;

    public bool BarIsShown { get; private set; }

    /// <param name="towerHp">From 0 to 1.</param>
    /// <param name="show">Whether there is a bar at all.</param>
    /// <param name="color">A style: 0 for the own team, 1 for the other, 2 for nobody.</param>
    public void SetTowerHp(float towerHp, bool show, int color)
    {
        if (show != BarIsShown)
        {
            BarIsShown = show;
            if (show) Show();
            else _sequence.Restart().Scale(_rectBar, 0, 0.2f).Hide(_tower);
        }

        if (!show) return;
        if (Math.Abs(towerHp - _towerHp) > LeastChange) _hpBar.FillAmount = _towerHp = towerHp;
        _hpBarColorCache.ApplyStyle(color);
    }

    public void Show()
    {
        _tower.Active = true;
        _rectBar.LocalScale = Vector3.Zero;
        _sequence.Restart().Scale(_rectBar, 1, 0.2f);
    }

    /// <summary>A weak spot of the tower is gone.</summary>
    public void BreakSpot()
    {
        _rectBar.LocalScale = Vector3.One;
        _sequence.Restart().PunchScale(_rectBar, new Vector3(1.1f), 0.2f);
    }

    protected override void OnCreated() => _hpBarColorCache = new StyleComponentWithCache(_hpBarColor);
}
