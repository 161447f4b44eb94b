using System.Numerics;
using Client.View;
using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A reward that opens after a video.</summary>
public sealed class JokerItemWidget : PoolObject
{
    [Authored]
    private RenewJockerAnimation _animation = null!;

    [Authored]
    private StateStyleComponent _rarityStyle = null!;

    public int Id { get; private set; }

    public void SetView(int id, Rarity rarity)
    {
        Id = id;
        _rarityStyle.ApplyStyle((int)rarity);
        _animation.OnJokerEnable();
    }

    public void PlayOpenAnimation() => _animation.OnADWatched();
}

/// <summary>Shows gift and video in turn while a joker waits, and lets it burst.</summary>
public sealed class RenewJockerAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _jockerLayout = null!;

    [Authored]
    private CanvasGroup _jockerCanvasGroup = null!;

    [Authored]
    private Transform _iconVideo = null!;

    [Authored]
    private Transform _iconGift = null!;

    [Authored]
    private SceneObject _particles = null!;

    public void OnJokerEnable()
    {
        _particles.Active = _jockerCanvasGroup.SceneObject.Active = true;
        (_jockerCanvasGroup.Alpha, _jockerLayout.LocalScale, _jockerLayout.AnchoredPosition) = (1, Vector3.One, Vector2.Zero);
        var sequence = Restart(_sequence);
        Show(sequence, _iconGift, _iconVideo);
        Show(sequence, _iconVideo, _iconGift);
        sequence.Loop();
    }

    public void OnADWatched() => Restart(_sequence)
        .ShakePosition(_jockerLayout, 0.2f, new Vector3(10), 20, fades: false)
        .With.ShakeRotation(_jockerLayout, 0.3f, new Vector3(10), 18, 60, fades: false)
        .Scale(_jockerLayout, 0.65f, 0.1f).Hide(_particles).Scale(_jockerLayout, 1.3f, 0.15f)
        .At(0.45f).Alpha(_jockerCanvasGroup, 0, 0.2f)
        .Wait(2).Hide(_jockerCanvasGroup.SceneObject);

    private static void Show(Sequence sequence, Transform icon, Transform other) => sequence
        .Show(icon.SceneObject).Hide(other.SceneObject).PunchScale(icon, new Vector3(0.2f, 0.2f, 0), 0.1f, 5, 0).Wait(1);
}
