using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The bar over a creature: whose it is, how much it can take and what works on it.</summary>
public sealed class PlayerInfoWidget : Component, IPlayerInfoWidget
{
    public enum VisibilityState
    {
        Invisible = 0,
        DirectVisible = 1,

        /// <summary>Only friends see the creature.</summary>
        SharedVisible = 2,
    }

    /// <summary>How one side looks. Colour never speaks alone, so each has a mark of its own.</summary>
    public sealed class ColorSetting
    {
        /// <summary>Of the health.</summary>
        public Color Strong = Color.White;

        /// <summary>Of triangle and mark.</summary>
        public Color Normal = Color.White;

        public Color Light = Color.White;

        /// <summary>Of the name.</summary>
        public Color Text = Color.White;
        public Sprite? Mark;
    }

    private const float Fade = 0.5f;

    /// <summary>Seconds in which a bar appears: whoever comes out of cover is shot at sooner than a slow one is there.</summary>
    private const float Appearance = 0.15f;
    private const float NearDistance = 30;

    /// <summary>Bars of far creatures are smaller, else they would hide the fight that they belong to.</summary>
    private const float FarDistance = 55;
    private const float FarScale = 0.7f;
    private const float DissolvedShare = 0.7f;
    private const float TriangleDelay = 1;
    private const float ArrowsWay = 99;
    private const float ArrowsStart = 210;

    /// <summary>The share of the way that a bar rises or sinks in a second.</summary>
    private const float RiseSpeed = 12;

    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sequenceTarget = new();
    private readonly SequenceSlot _sequenceTriangle = new();

    /// <summary>Friends, then enemies.</summary>
    public ColorSetting[] ColorSettings = [];
    public Text PlayerName = null!;

    /// <summary>The highest place, from the bar's anchor, for the bar of a near creature.</summary>
    public float TopInfoBarOffset = -320;

    [Authored]
    private StateStyleComponent _factionState = null!;

    [Authored]
    private HpProgressPlayerInfoWidget _hpProgressWidget = null!;

    [Authored]
    private ArmorProgressWidget _armorProgressWidget = null!;

    [Authored]
    private ForceProtectionProgressPlayerInfoWidget _forceProtectionProgressWidget = null!;

    [Authored]
    private CarapaceProgressPlayerInfoWidget _carapaceProgressWidget = null!;

    [Authored]
    private Image? _triangle = null;

    [Authored]
    private Image? _sideMark = null;

    [Authored]
    private Vector3 _bottomTrianglePosition = default;

    [Authored]
    private Vector3 _bottomTriangleScale = Vector3.One;

    [Authored]
    private Vector3 _topTrianglePosition = default;

    [Authored]
    private Vector3 _topTriangleScale = Vector3.One;

    [Authored]
    private CanvasGroup _mainGroup = null!;

    [Authored]
    private CanvasGroup _directVisionGroup = null!;

    [Authored]
    private CanvasGroup _targetGroup = null!;

    [Authored]
    private RectTransform _rightArrow = null!;

    [Authored]
    private RectTransform _leftArrow = null!;

    /// <summary>What grows while the creature is the target.</summary>
    [Authored]
    private RectTransform? _bars = null;

    [Authored]
    private Vector3 _targetBarsScale = Vector3.One;

    [Authored]
    private RectTransform _rect = null!;

    /// <summary>All that is seen of the bar; it rises out of the way of others.</summary>
    [Authored]
    private RectTransform _body = null!;

    [Authored]
    private SceneObject _rage = null!;

    [Authored]
    private SceneObject _markOwner = null!;

    [Authored]
    private MarkWidget _mark = null!;

    [Authored]
    private List<StatusIndicatorWidget> _statusWidgets = [];

    private CanvasGroup _room = null!;
    private bool? _isTarget;
    private bool _isFocused;
    private bool _isAllyTeam;
    private bool _trianglePositionIsBottom;
    private bool _isTriangleActive;
    private FactionType _tharnFaction;
    private VisibilityState _visibility;
    private Vector3 _lastPosition;
    private Vector3 _lastViewer;
    private Camera? _lastCamera;

    public FactionType TharnFaction
    {
        get => _tharnFaction;
        set
        {
            _tharnFaction = value;
            _factionState.ApplyStyle((int)value);
        }
    }

    public float Height { get; set; }

    /// <summary>Where the bar would stand, in canvas units from the middle of the screen; null while it is not shown.</summary>
    internal Vector2? Foot => _visibility == VisibilityState.Invisible ? null : new Vector2(_rect.LocalPosition.X, _rect.LocalPosition.Y);

    /// <summary>Of the screen, in canvas units.</summary>
    internal Vector2 ScreenSize => _rect.ParentSize;

    internal float Scale => _body.LocalScale.X;

    internal bool IsTarget => _isTarget == true;

    internal bool IsFriend => _isAllyTeam;

    private bool IsInvisible => _visibility == VisibilityState.Invisible && _sequence.Current is null;

    public void StartSettings(string playerName, bool isAllyTeam, bool firstBattle)
    {
        _isAllyTeam = isAllyTeam;
        var colors = ColorSettings[isAllyTeam ? 0 : 1];
        PlayerName.Color = colors.Text;
        if (_triangle is not null) _triangle.Color = colors.Normal;
        if (_sideMark is not null) (_sideMark.Color, _sideMark.Sprite) = (colors.Normal, colors.Mark);
        _hpProgressWidget.SetHpBarColor(colors.Strong);
        // A bar that served somebody else starts anew, with the marks of this creature and without a trail from the other's health.
        SceneObject.Active = false;
        SceneObject.Active = true;
        foreach (var status in _statusWidgets) status.Clear();
        PlayerName.ShowNothing();
        if (firstBattle && !isAllyTeam) PlayerName.Localize(LocalizationKeys.TutorialEnemy);
        else PlayerName.WriteTyped(playerName);
        _isTriangleActive = true;
        _sequenceTriangle.Kill();
        ShowTriangle(true);
    }

    public void UpdateWidget(
        Vector3 playerPos, Vector3 selfPlayerPos, Camera currentCam, IReadOnlyList<StatusInfo> statuses, bool isTarget, bool isFocused)
    {
        if (IsInvisible) return;
        (_lastPosition, _lastViewer, _lastCamera) = (playerPos, selfPlayerPos, currentCam);
        Place(playerPos, selfPlayerPos, currentCam);
        SetStatuses(statuses);
        SetTargetAndFocus(isTarget, isFocused);
    }

    public void SetActive(bool isVisible, bool isDirectVisible)
    {
        var visibility = !isVisible ? VisibilityState.Invisible
            : isDirectVisible ? VisibilityState.DirectVisible : VisibilityState.SharedVisible;
        if (visibility == _visibility) return;
        _visibility = visibility;
        var seconds = isVisible ? Appearance : Fade;
        _sequence.Restart()
            .Alpha(_mainGroup, isVisible ? 1 : 0, seconds)
            .With.Alpha(_directVisionGroup, visibility == VisibilityState.DirectVisible ? 1 : 0, seconds);
    }

    public void SetRageActive(bool on) => _rage.Active = on;

    public void SetMarkOwnerActive(bool on) => _markOwner.Active = on;

    public void SetMarkActive(bool isEnabled, bool isActive, bool isEffective, float progress) =>
        _mark.SetData(isEnabled, isActive, isEffective, progress);

    /// <summary>Hides the triangle at once and shows it after a moment.</summary>
    public void SetArrowActive(bool isActive)
    {
        if (isActive == _isTriangleActive) return;
        _isTriangleActive = isActive;
        _sequenceTriangle.Kill();
        if (isActive) _sequenceTriangle.Restart().Wait(TriangleDelay).OnComplete(this, static self => self.ShowTriangle(true));
        else ShowTriangle(false);
    }

    public void UpdateHpProgress(float hp, float hpMax)
    {
        if (!IsInvisible) _hpProgressWidget.UpdateProgress((int)hp, (int)hpMax, _isAllyTeam);
    }

    public void UpdateForceProtectionProgress(
        float hp, float hpMax, float shield, float shieldMax, float regenProgress, bool skipBrokenAnimation)
    {
        if (IsInvisible) return;
        _hpProgressWidget.UpdateProgress((int)hp, (int)hpMax, _isAllyTeam);
        // First, else the flag would be that of the hit before.
        _forceProtectionProgressWidget.SkipBrokenAnimation(skipBrokenAnimation);
        _forceProtectionProgressWidget.UpdateProgress((int)shield, (int)shieldMax);
        _forceProtectionProgressWidget.UpdateProgressOverTime(shieldMax > 0 ? (shieldMax - shield) * regenProgress / shieldMax : 0);
    }

    public void UpdateArmorProgress(float hp, float hpMax, float armor, float armorMax, bool regenActive)
    {
        if (IsInvisible) return;
        _hpProgressWidget.UpdateProgress((int)hp, (int)hpMax, _isAllyTeam);
        _hpProgressWidget.UpdateProgressOverTime(regenActive ? 1 : 0);
        _armorProgressWidget.UpdateProgress((int)armor, (int)hpMax);
    }

    public void UpdateCarapaceProgress(float hp, float hpMax, float carapace, float carapaceMax, bool regenActive)
    {
        if (IsInvisible) return;
        _hpProgressWidget.UpdateProgress((int)hp, (int)hpMax + (int)carapaceMax, _isAllyTeam);
        _carapaceProgressWidget.UpdateProgressWithDelta((int)carapace, (int)carapaceMax, (int)hpMax);
        _carapaceProgressWidget.UpdateProgressOverTime(regenActive ? 1 : 0);
    }

    /// <param name="height">Over its own place.</param>
    /// <param name="alpha">What the crosshair leaves of it.</param>
    internal void Rise(float height, float alpha)
    {
        var share = Math.Min(Clock.DeltaTime * RiseSpeed, 1);
        _body.AnchoredPosition = new Vector2(0, float.Lerp(_body.AnchoredPosition.Y, height, share));
        _room.Alpha = float.Lerp(_room.Alpha, alpha, share);
    }

    /// <summary>For the bar of a creature that has gone: it does not turn along with the player.</summary>
    internal void FadeInPlace()
    {
        if (!IsInvisible) Place(_lastPosition, _lastViewer, _lastCamera);
    }

    protected override void OnCreated()
    {
        PlayerName.Localized();
        _room = _body.GetComponent<CanvasGroup>() ?? _body.AddComponent<CanvasGroup>();
    }

    /// <summary>Who was near the kill cam is not to be seen from where the player comes back.</summary>
    protected override void OnDisabled() => Vanish();

    protected override void OnDestroyed()
    {
        _sequence.Kill();
        _sequenceTarget.Kill();
        _sequenceTriangle.Kill();
    }

    private void Vanish()
    {
        _mainGroup.Alpha = _directVisionGroup.Alpha = 0;
        _visibility = VisibilityState.Invisible;
        _sequence.Kill();
    }

    private void Place(Vector3 playerPos, Vector3 selfPlayerPos, Camera? currentCam)
    {
        if (currentCam.IsGone()) return;
        var top = currentCam.WorldToScreen(playerPos + new Vector3(0, Height, 0));
        // A friend between camera and player has dissolved, and its bar would hang in the air.
        if (top.Z < (_isAllyTeam ? currentCam.Clearing * DissolvedShare : 0))
        {
            Vanish();
            return;
        }

        var distance = Vector3.Distance(selfPlayerPos, playerPos);
        var far = IsTarget ? 0 : Math.Clamp((distance - NearDistance) / (FarDistance - NearDistance), 0, 1);
        _body.LocalScale = new Vector3(float.Lerp(1, FarScale, far));
        if (distance >= NearDistance)
        {
            _rect.Position = top with { Z = 0 };
            SetTrianglePosition(true);
            return;
        }

        // The bar of a near creature would leave the screen: it comes down in front of the body.
        _rect.Position = currentCam.WorldToScreen(playerPos + new Vector3(0, Height * 0.25f, 0)) with { Z = 0 };
        var low = _rect.AnchoredPosition.Y;
        _rect.Position = top with { Z = 0 };
        var place = _rect.AnchoredPosition;
        var y = Math.Max(low, Math.Min(place.Y, TopInfoBarOffset));
        _rect.AnchoredPosition = place with { Y = y };
        SetTrianglePosition(y > (low + place.Y) / 2);
    }

    private void SetTrianglePosition(bool isBottom)
    {
        if (isBottom == _trianglePositionIsBottom || _triangle is null) return;
        _trianglePositionIsBottom = isBottom;
        _triangle.Transform.LocalPosition = isBottom ? _bottomTrianglePosition : _topTrianglePosition;
        _triangle.Transform.LocalScale = isBottom ? _bottomTriangleScale : _topTriangleScale;
    }

    private void ShowTriangle(bool show)
    {
        if (_triangle is not null) _triangle.SceneObject.Active = show;
    }

    private void SetStatuses(IReadOnlyList<StatusInfo> statuses)
    {
        for (var index = 0; index < _statusWidgets.Count; index++)
        {
            _statusWidgets[index].SetWidgetActive(index < statuses.Count);
            if (index < statuses.Count) _statusWidgets[index].SetStatus(statuses[index]);
        }
    }

    private void SetTargetAndFocus(bool isTarget, bool isFocused)
    {
        if (isFocused != _isFocused)
        {
            _isFocused = isFocused;
            PlayerName.Alpha = isFocused || _isAllyTeam ? 1 : 0.85f;
        }

        if (isTarget == _isTarget) return;
        _isTarget = isTarget;
        if (_bars is not null) _bars.LocalScale = isTarget ? _targetBarsScale : Vector3.One;
        if (!isTarget)
        {
            // Arrows that are still on their way in would stay.
            _sequenceTarget.Kill();
            _targetGroup.Alpha = 0;
            return;
        }

        _leftArrow.AnchoredPosition = new Vector2(-ArrowsWay, 0);
        _rightArrow.AnchoredPosition = new Vector2(ArrowsWay, 0);
        _leftArrow.LocalScale = _rightArrow.LocalScale = new Vector3(0.5f, 0.5f, 1);
        _targetGroup.Alpha = 0.1f;
        _sequenceTarget.Restart().Unscaled()
            .X(_leftArrow, -ArrowsStart, 0.08f).Ease(EaseKind.OutQuart).With.X(_rightArrow, ArrowsStart, 0.08f).Ease(EaseKind.OutQuart)
            .With.Scale(_leftArrow, 3.5f, 0.08f).Ease(EaseKind.OutQuart).With.Scale(_rightArrow, 3.5f, 0.08f).Ease(EaseKind.OutQuart)
            .X(_leftArrow, -ArrowsWay, 0.1f).Ease(EaseKind.OutQuad).With.X(_rightArrow, ArrowsWay, 0.1f).Ease(EaseKind.OutQuad)
            .With.Scale(_leftArrow, 1, 0.1f).Ease(EaseKind.OutQuad).With.Scale(_rightArrow, 1, 0.1f).Ease(EaseKind.OutQuad)
            .At(0).Alpha(_targetGroup, 1, 0.1f);
    }
}
