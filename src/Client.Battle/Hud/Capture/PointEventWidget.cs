using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A word about the capture point that slides in, beats while it holds true, and slides on.</summary>
public sealed class PointEventWidget : UiAnimation
{
    private const float Away = 230;
    private const float Slide = 0.18f;

    private readonly SequenceSlot _sequenceStart = new();
    private readonly SequenceSlot _sequenceIdle = new();
    private readonly SequenceSlot _sequenceEnd = new();

    public Text PointStatus = null!;

    /// <summary>The same word, which grows and fades behind the first at every beat.</summary>
    public Text AnimationPointStatus = null!;

    /// <summary>It holds true, and beats again when the player comes back from another screen.</summary>
    private bool _holds;

    public void StartPlay()
    {
        _holds = true;
        PointStatus.Transform.LocalScale = AnimationPointStatus.Transform.LocalScale = Vector3.One;
        AnimationPointStatus.Alpha = 1;
        // It may still beat from the player's last visit, and would be there twice.
        _sequenceIdle.Kill();
        Enter(0).Call(this, static self => self.PlayIdle());
    }

    public void EndPlay()
    {
        _holds = false;
        _sequenceIdle.Kill();
        _sequenceStart.Kill();
        AnimationPointStatus.SceneObject.Active = false;
        Leave(Restart(_sequenceEnd));
    }

    public void PointCapturedPlay()
    {
        _holds = false;
        Leave(Enter(-14).X(PointStatus.Rect!, 14, 2));
    }

    protected override void OnEnabled()
    {
        if (!_holds) return;
        (PointStatus.Rect!.AnchoredPosition, PointStatus.Alpha) = (Vector2.Zero, 1);
        PlayIdle();
    }

    protected override void OnCreated()
    {
        PointStatus.Localized();
        AnimationPointStatus.Localized();
        // It may be told to end before it has said anything.
        PointStatus.Alpha = 0;
    }

    private Sequence Enter(float x)
    {
        _sequenceEnd.Kill();
        AnimationPointStatus.SceneObject.Active = false;
        PointStatus.Rect!.AnchoredPosition = new Vector2(-Away, 0);
        PointStatus.Alpha = 0;
        return Restart(_sequenceStart).X(PointStatus.Rect, x, Slide).Ease(EaseKind.OutCubic).With.Alpha(PointStatus, 1, Slide);
    }

    private void Leave(Sequence sequence) => sequence
        .X(PointStatus.Rect!, Away, Slide).Ease(EaseKind.InCubic).With.Alpha(PointStatus, 0, Slide)
        .Hide(SceneObject);

    private void PlayIdle()
    {
        PointStatus.Transform.LocalScale = AnimationPointStatus.Transform.LocalScale = Vector3.One;
        AnimationPointStatus.Alpha = 1;
        Restart(_sequenceIdle)
            .Show(AnimationPointStatus.SceneObject)
            .Scale(PointStatus.Transform, 1.1f, 0.4f).Scale(PointStatus.Transform, 1, 0.4f)
            .At(0).Scale(AnimationPointStatus.Transform, 1.5f, 0.8f)
            .At(0).Alpha(AnimationPointStatus, 0, 0.8f)
            .Loop();
    }
}
