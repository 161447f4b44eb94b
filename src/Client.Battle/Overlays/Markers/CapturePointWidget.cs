using System.Numerics;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Floats over a capture tower and tells whose it is, how far somebody has taken it and what it can still take.</summary>
public sealed class CapturePointWidget : Component, IMovingPointWidget
{
    /// <summary>Over the tower's foot, in metres.</summary>
    internal const float Height = 6;

    /// <summary>Of the letter, in canvas units.</summary>
    private const float Radius = 18;

    private readonly HashSet<TutorialFlagWidget> _openedTutorialFlags = new(3);

    [Authored]
    private Image _capturingProgress = null!;

    [Authored]
    private BaseStyleComponent _progressColor = null!;

    [Authored]
    private BaseStyleComponent _pointColor = null!;

    [Authored]
    private BaseStyleComponent _triangleColor = null!;

    /// <summary>Each side has a shape of its own.</summary>
    [Authored]
    private SpriteStyleComponent[] _shapes = [];

    [Authored]
    private SceneObject _progressLayout = null!;

    [Authored]
    private Text _pointName = null!;

    [Authored]
    private CapturePointAnimation? _animation = null;

    [Authored]
    private ColorStyleComponent[] _weakSpots = [];

    [Authored]
    private TutorialFlagWidget? _tutorialFlagHealing = null;

    [Authored]
    private TutorialFlagWidget? _tutorialFlagKillTower = null;

    [Authored]
    private TutorialFlagWidget? _tutorialFlag = null;

    /// <summary>Where it may not go, in canvas units: left, right, bottom, top.</summary>
    [Authored]
    private Vector4 _margin;

    /// <summary>Canvas units of the upper left corner that belong to the minimap, which shows the tower itself.</summary>
    [Authored]
    private Vector2 _minimap;

    private StyleComponentWithCache _pointColorWithCache = null!;
    private StyleComponentWithCache _progressColorWithCache = null!;
    private StyleComponentWithCache _triangleColorWithCache = null!;
    private StyleComponentWithCache[] _weakSpotsWithCache = [];
    private TutorialFlagType? _currentTutorialFlagType;
    private CanvasGroup _room = null!;
    private CapturePointColor? _shape;
    private bool _isCaptured;
    private bool _capturedByAllyTeam;
    private int _aliveWeakSpotCount;

    public void SetSettings(string pointName)
    {
        SceneObject.Active = true;
        _pointName.Value = pointName;
    }

    public void SetNeutral()
    {
        Look(false, CapturePointColor.Neutral, CapturePointColor.Neutral, 0);
        _pointColor.SceneObject.Active = _progressLayout.Active = false;
    }

    public void SetCapturing(CapturePointColor team, float captureProgress, float towerHealth)
    {
        _capturingProgress.FillAmount = captureProgress;
        _progressColorWithCache.ApplyStyle((int)team);
        Look(false, CapturePointColor.Neutral, team, towerHealth);
        _pointColor.SceneObject.Active = false;
        _progressLayout.Active = true;
    }

    public void SetCaptured(CapturePointColor team, IReadOnlyList<bool> aliveWeakSpots, float towerHealth)
    {
        _capturedByAllyTeam = team == CapturePointColor.Ally;
        _progressColorWithCache.ApplyStyle((int)team);
        Look(true, team, team, towerHealth);
        _pointColor.SceneObject.Active = true;
        _progressLayout.Active = false;
        var alive = 0;
        for (var index = 0; index < aliveWeakSpots.Count; index++) alive += aliveWeakSpots[index] ? 1 : 0;
        for (var index = 0; index < _weakSpotsWithCache.Length; index++)
        {
            _weakSpotsWithCache[index].ApplyStyle(
                (int)(index < aliveWeakSpots.Count && aliveWeakSpots[index] ? team : CapturePointColor.Neutral));
        }

        if (alive < _aliveWeakSpotCount) _animation?.BreakSpot();
        _aliveWeakSpotCount = alive;
    }

    public void UpdatePosition(Vector3 pointPos, Camera currentCam)
    {
        ShowTutorial(_currentTutorialFlagType);
        SetPosition(pointPos, currentCam);
    }

    public void ShowTutorial(TutorialFlagType? flagType)
    {
        _currentTutorialFlagType = flagType;
        switch (flagType)
        {
            case TutorialFlagType.TimeToHeal:
                Show(_tutorialFlagHealing, _isCaptured && _capturedByAllyTeam);
                break;
            case TutorialFlagType.TimeToKillTowers:
                Show(_tutorialFlagKillTower, _isCaptured && !_capturedByAllyTeam);
                break;
            case TutorialFlagType.GameGoal:
                Show(_tutorialFlag, !_isCaptured);
                break;
        }
    }

    public void HideAllTutorialFlags()
    {
        foreach (var flag in _openedTutorialFlags) flag.Hide();
        _openedTutorialFlags.Clear();
        _currentTutorialFlagType = null;
    }

    public void SetActive(bool isActive) => SceneObject.Active = isActive;

    public void Dispose()
    {
        if (!IsDestroyed) SceneObject.Destroy();
    }

    protected override void OnCreated()
    {
        _room = GetComponent<CanvasGroup>() ?? AddComponent<CanvasGroup>();
        _pointColorWithCache = new StyleComponentWithCache(_pointColor);
        _progressColorWithCache = new StyleComponentWithCache(_progressColor);
        _triangleColorWithCache = new StyleComponentWithCache(_triangleColor);
        _weakSpotsWithCache = Array.ConvertAll(_weakSpots, static spot => new StyleComponentWithCache(spot));
    }

    private void Look(bool isCaptured, CapturePointColor point, CapturePointColor tower, float towerHealth)
    {
        _isCaptured = isCaptured;
        if (point != _shape)
        {
            _shape = point;
            foreach (var shape in _shapes) shape.ApplyStyle((int)point);
        }

        _pointColorWithCache.ApplyStyle((int)point);
        _triangleColorWithCache.ApplyStyle((int)point);
        _animation?.SetTowerHp(towerHealth, isCaptured, (int)tower);
    }

    private void Show(TutorialFlagWidget? flag, bool show)
    {
        if (flag is null) return;
        if (!show)
        {
            flag.Hide();
            return;
        }

        flag.Show();
        _openedTutorialFlags.Add(flag);
    }

    private void SetPosition(Vector3 pointPos, Camera? currentCam)
    {
        var screen = Runtime.Screen;
        var point = currentCam.IsGone() ? new Vector3(0, 0, -1) : currentCam.WorldToScreen(pointPos + new Vector3(0, Height, 0));
        var unit = MathF.Max((Transform.Parent ?? Transform).WorldScale.X, 1e-3f);
        var (place, room) = (new Vector2(point.X, point.Y) / unit, new Vector2(screen.Width, screen.Height) / unit);
        var isSeen = point.Z >= 0 && place.X >= _margin.X && place.X <= room.X - _margin.Y
            && place.Y >= _margin.Z && place.Y <= room.Y - _margin.W;
        SetActive(isSeen);
        if (!isSeen) return;
        Transform.Position = new Vector3(point.X, point.Y, Transform.Position.Z);
        var beside = Vector2.Max(new Vector2(place.X, room.Y - place.Y) - _minimap, Vector2.Zero).Length();
        _room.Alpha = Math.Min(CrosshairRoom.AlphaAt(place - (room / 2)), Math.Clamp((beside - Radius) / Radius, 0, 1));
    }
}
