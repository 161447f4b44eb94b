/*
 * Runs a banner through its arrival, its shrinking and an endless change of two icons. ShowActive
 * brings it in wide with text, then Shrink waits and makes it small, and Alternate starts the
 * loop. ShowDisabled stops the shrinking and the loop and leaves the experience icon. The three
 * slots let arrival, shrinking and loop be stopped apart from each other, and the flags make
 * repeated calls harmless to a running animation.
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>
/// A banner that offers experience for a video: it comes with its words, shrinks to an icon, and shows the video and what it is good for by
/// turns. While there is no video, only the latter. No screen of today carries it.
/// </summary>
public sealed class ProfileADBannerAnimation : UiAnimation
{
    /// <summary>
    /// How far to the left of its place the banner starts when it comes.
    /// </summary>
    private const float Way = 60;

    private static readonly Vector2 Wide = new(417, 147);
    private static readonly Vector2 Small = new(147);

    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sequenceIdle = new();
    private readonly SequenceSlot _sequenceGetSmaller = new();

    /// <summary>Its parent is switched off with the banner.</summary>
    [Authored]
    private RectTransform _bannerLayout = null!;

    [Authored]
    private CanvasGroup _bannerCanvasGroup = null!;

    [Authored]
    private CanvasGroup _canvasVideo = null!;

    [Authored]
    private CanvasGroup _canvasExp = null!;

    [Authored]
    private Text _text = null!;

    [Authored]
    private SceneObject _glare = null!;

    /// <summary>
    /// At most one of these two is true; both are false after Hide.
    /// </summary>
    private bool _isActive;
    private bool _isDisabled;

    /// <summary>It has come already.</summary>
    private bool _initialized;

    public void ShowActive()
    {
        if (_isActive) return;
        (_isActive, _isDisabled, _bannerCanvasGroup.Interactable) = (true, false, true);
        // A banner that is already there skips the wide arrival and goes straight to the loop.
        if (_initialized)
        {
            SetText(false);
            Alternate();
            return;
        }

        ShowIcon(isVideo: true);
        SetText(true);
        Come(Wide, hasGlare: true).Call(Shrink);
    }

    public void ShowDisabled()
    {
        if (_isDisabled) return;
        (_isActive, _isDisabled) = (false, true);
        // Without these two stops, a pending shrink or the running loop would bring the video icon
        // back.
        _sequenceIdle.Kill();
        _sequenceGetSmaller.Kill();
        ShowIcon(isVideo: false);
        SetText(false);
        if (_initialized) (_glare.Active, _bannerLayout.SizeDelta) = (false, Small);
        else Come(Small, hasGlare: false);
    }

    public void Hide()
    {
        _bannerCanvasGroup.Interactable = false;
        Restart(_sequence).Alpha(_bannerCanvasGroup, 0, 0.3f).Ease(EaseKind.InQuad).Hide(_bannerLayout.Parent!.SceneObject);
        _isActive = _isDisabled = _initialized = false;
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        _initialized = false;
    }

    private Sequence Come(Vector2 size, bool hasGlare)
    {
        (_initialized, _bannerLayout.Parent!.SceneObject.Active, _glare.Active) = (true, true, hasGlare);
        (_bannerLayout.SizeDelta, _bannerCanvasGroup.Alpha) = (size, 0);
        // Shifts from the current position, while the sequence below always ends at X 0.
        _bannerLayout.AnchoredPosition -= new Vector2(Way, 0);
        return Restart(_sequence).Wait(0.3f).X(_bannerLayout, 0, 0.15f).Ease(EaseKind.OutQuad)
            .With.Alpha(_bannerCanvasGroup, 1, 0.3f).Ease(EaseKind.OutQuad);
    }

    private void Shrink()
    {
        // The videos may have run out while it came.
        if (!_isActive) return;
        // The text stays readable for 2 seconds and is gone before the size changes, so it is not
        // squeezed into the small banner.
        Restart(_sequenceGetSmaller).Wait(2).Alpha(_text, 0, 0.3f).Size(_bannerLayout, Small, 0.1f).Call(() =>
        {
            SetText(false);
            Alternate();
        });
    }

    /// <summary>
    /// Starts with the experience icon. Each icon gets a pop of 0.1 seconds and a wait of 2, so a
    /// full round takes about 4.2 seconds.
    /// </summary>
    private void Alternate()
    {
        var (pop, icons) = (new Vector3(0.2f, 0.2f, 0), Restart(_sequenceIdle));
        foreach (var (isVideo, icon) in new[] { (false, _canvasExp), (true, _canvasVideo) })
            icons.Call(() => ShowIcon(isVideo)).PunchScale(icon.Transform, pop, 0.1f, 5, 0).Wait(2);
        icons.Loop();
    }

    private void ShowIcon(bool isVideo)
    {
        (_canvasVideo.Alpha, _canvasExp.Alpha) = isVideo ? (1, 0) : (0, 1);
        // A pop that was cut short may have left an icon at another scale.
        _canvasVideo.Transform.LocalScale = _canvasExp.Transform.LocalScale = Vector3.One;
    }

    private void SetText(bool isShown) => (_text.Alpha, _text.SceneObject.Active) = (isShown ? 1 : 0, isShown);
}
