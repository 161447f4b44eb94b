using System.Numerics;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Floats over a weak spot that the player has hit, and fills as the spot gives way.</summary>
public sealed class WeakSpotWidget : WorldBattleWidget, IWeakSpotWidget, IPooledMarker<WeakSpotWidget>
{
    private const float Change = 0.3f;

    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sequenceCrit = new();
    private readonly SequenceSlot _sequenceIdle = new();
    private readonly SequenceSlot _sequenceOpen = new();

    [Authored]
    private UIRadialFillElement _progress = null!;

    [Authored]
    private RectTransform _progressRect = null!;

    [Authored]
    private Image _circleIdle = null!;

    [Authored]
    private CanvasGroup _circleCrit = null!;

    /// <summary>A word that pops up when the spot is nearly gone.</summary>
    [Authored]
    private RectTransform _weak = null!;

    [Authored]
    private Color _progressColor = Color.White;

    [Authored]
    private Color _weakColor = Color.Red;

    [Authored]
    private float _criticalHeat = 0.8f;

    private bool? _inCrit;
    private bool? _hidden;
    private ComponentPool<WeakSpotWidget>? _pool;

    public void SetPool(ComponentPool<WeakSpotWidget> pool) => _pool = pool;

    public void PlayOpen()
    {
        (_inCrit, _hidden, Group.Alpha, _weak.SceneObject.Active) = (null, null, 1, false);
        var crit = _circleCrit.Transform;
        _circleIdle.Transform.LocalScale = _progressRect.LocalScale = Vector3.Zero;
        _circleCrit.Alpha = 0;
        crit.LocalScale = new Vector3(2.5f, 2.5f, 1);
        _sequenceOpen.Restart()
            .Scale(_progressRect, 1, Change).Ease(EaseKind.OutBack)
            .Scale(crit, 1, Change).Ease(EaseKind.InQuad).With.Alpha(_circleCrit, 0.6f, Change);
        _circleIdle.Alpha = 0.7f;
        _sequenceIdle.Restart()
            .Wait(2).Scale(_circleIdle.Transform, 7, 0.7f).Ease(EaseKind.InOutQuad).With.Alpha(_circleIdle, 0, 0.7f)
            .Loop();
    }

    public void UpdateWidget(Vector3 targetPos, Camera currentCam, float heat, bool forcedInvisible)
    {
        _progress.SetValue(heat);
        SetPosition(targetPos, currentCam, 0);
        if (forcedInvisible != _hidden)
        {
            _hidden = forcedInvisible;
            _sequence.Restart().Alpha(Group, forcedInvisible ? 0.2f : 1, Change);
        }

        var inCrit = heat > _criticalHeat;
        if (inCrit == _inCrit) return;
        _inCrit = inCrit;
        var color = inCrit ? _weakColor : _progressColor;
        _progress.SetBaseColor(color);
        _circleIdle.Color = color.WithAlpha(_circleIdle.Alpha);
        if (inCrit) PlayCritical();
    }

    public void PlayClose()
    {
        _sequenceIdle.Kill();
        _circleIdle.Alpha = 0;
        _sequence.Restart().Alpha(Group, 0, Change).OnComplete(this, static self => self.Dispose());
    }

    public void SetActive(bool val) => SceneObject.Active = val;

    public void Dispose()
    {
        Stop();
        if (!IsDestroyed) _pool?.Return(this);
    }

    protected override void OnDestroyed() => Stop();

    private void Stop()
    {
        _sequence.Kill();
        _sequenceCrit.Kill();
        _sequenceIdle.Kill();
        _sequenceOpen.Kill();
    }

    private void PlayCritical()
    {
        _weak.AnchoredPosition = new Vector2(0, 63);
        _weak.SceneObject.Active = true;
        _sequenceCrit.Restart()
            .PunchScale(_progressRect, new Vector3(0.25f, 0.25f, 1), 0.5f, 10, 0).With.Y(_weak, 132, 0.7f)
            .Hide(_weak.SceneObject);
    }
}

/// <summary>The root of the screen with these markers.</summary>
public sealed class WeakSpotContainerWidget : Component;

public sealed class WeakSpotContainerWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : MarkerWindow<WeakSpotContainerWidget, WeakSpotWidget>(
        prefabsProvider, uiRootProvider, "weakspotcontainer.prefab", "weakspot.prefab"), IWeakSpotContainerWindow
{
    public IWeakSpotWidget CreateWeakSpot() => Take();
}
