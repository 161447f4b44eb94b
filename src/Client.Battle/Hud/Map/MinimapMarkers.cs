using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A creature on a map. The player's own is larger and shows where the camera looks.</summary>
public abstract class MinimapPlayerBase : Component, IMinimapPlayerWidget
{
    private const float Fade = 0.5f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _playerMarker = null!;

    [Authored]
    private Image _viewCone = null!;

    [Authored]
    private ColorStyleComponent _colorStyle = null!;

    /// <summary>Own, friend, enemy: each has a shape of its own.</summary>
    [Authored]
    private SpriteStyleComponent[] _shapeStyles = [];

    /// <summary>Off where the others' shapes have no front.</summary>
    [Authored]
    private bool _turnsOthers = true;

    [Authored]
    private CanvasGroup _mainGroup = null!;

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private float _selfRectSize = 37;

    [Authored]
    private float _otherRectSize = 30;

    private bool _isVisible;
    private bool _turns;

    public void SetSettings(bool isSelfPlayer, bool isAllyTeam)
    {
        _viewCone.SceneObject.Active = isSelfPlayer;
        _rect.Size = new Vector2(isSelfPlayer ? _selfRectSize : _otherRectSize);
        var style = isSelfPlayer ? 0 : isAllyTeam ? 1 : 2;
        _colorStyle.ApplyStyle(style);
        foreach (var shape in _shapeStyles) shape.ApplyStyle(style);
        _turns = isSelfPlayer || _turnsOthers;
        _playerMarker.Transform.LocalRotation = Quaternion.Identity;
        // It may have shown somebody else: whoever hides must not flash up where that one stood.
        _sequence.Kill();
        (_mainGroup.Alpha, _isVisible) = (0, false);
        SceneObject.Active = true;
    }

    public virtual void WidgetUpdate(float playerRot, float viewRot, Vector2 position)
    {
        if (_turns) _playerMarker.Transform.LocalRotation = Rotations.FromEuler(0, 0, playerRot);
        if (_viewCone.SceneObject.Active) _viewCone.Transform.LocalRotation = Rotations.FromEuler(0, 0, viewRot);
        _rect.AnchoredPosition = position;
    }

    /// <summary>A hidden marker only becomes transparent.</summary>
    public virtual void SetActive(bool value)
    {
        if (value == _isVisible) return;
        _isVisible = value;
        _sequence.Restart().Alpha(_mainGroup, value ? 1 : 0, Fade);
    }

    public abstract void Dispose();

    protected override void OnDestroyed() => _sequence.Kill();
}

public sealed class MinimapPlayerWidget : MinimapPlayerBase
{
    private ComponentPool<MinimapPlayerWidget>? _pool;

    public void SetPool(ComponentPool<MinimapPlayerWidget> pool) => _pool = pool;

    public override void Dispose() => _pool?.Return(this);
}

/// <summary>A capture tower on a map or in a row: its letter, whose it is and how far somebody else has taken it.</summary>
public sealed class MinimapControlPointWidget : Component, IMinimapControlPointWidget
{
    private const float Settled = 0.01f;

    /// <summary>Half of its size, and what grows around it.</summary>
    private const float EdgeShare = 0.72f;

    [Authored]
    private Image _capturingProgress = null!;

    [Authored]
    private SceneObject _progressLayout = null!;

    [Authored]
    private Image _point = null!;

    [Authored]
    private Text _pointName = null!;

    [Authored]
    private Color _neutralColor = Color.White;

    [Authored]
    private Color _allyColor = Color.Blue;

    [Authored]
    private Color _enemyColor = Color.Red;

    [Authored]
    private Image? _glow = null;

    /// <summary>The shapes of nobody's, a friend's and an enemy's tower; none keeps the template's.</summary>
    [Authored]
    private Sprite?[] _shapes = [];

    /// <summary>What has the point's shape, too.</summary>
    [Authored]
    private Image[] _edges = [];

    private ComponentPool<MinimapControlPointWidget>? _pool;
    private Vector2 _place;

    public void SetPool(ComponentPool<MinimapControlPointWidget> pool) => _pool = pool;

    public void SetSettings(string pointName, Vector2 position)
    {
        SceneObject.Active = true;
        SceneObject.Name = _pointName.Value = pointName;
        Rect!.AnchoredPosition = _place = position;
    }

    /// <summary>As near to its place as a frame allows that shows only a part of the map.</summary>
    public void KeepWithin(Vector2 middle, Vector2 reach)
    {
        var room = reach - (Rect!.Size * EdgeShare);
        Rect.AnchoredPosition = Vector2.Clamp(_place, middle - room, middle + room);
    }

    public void WidgetUpdate(bool captured, bool captureAllyTeam, float captureProgress)
    {
        _capturingProgress.FillAmount = captureProgress;
        var team = captureAllyTeam ? _allyColor : _enemyColor;
        _capturingProgress.Color = team;
        _point.Color = captured ? team : _neutralColor;
        if (_glow is not null) _glow.Color = _point.Color;
        _progressLayout.Active = Math.Abs(captureProgress - (captured ? 1 : 0)) > Settled;
        if (_shapes.Length < 3) return;
        _point.Sprite = _capturingProgress.Sprite = _shapes[!captured ? 0 : captureAllyTeam ? 1 : 2];
        foreach (var edge in _edges) edge.Sprite = _point.Sprite;
    }

    public void Dispose() => _pool?.Return(this);
}
