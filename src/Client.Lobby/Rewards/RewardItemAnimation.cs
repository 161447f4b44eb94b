using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Lets a reward pop up, or burst in an opening container.</summary>
public sealed class RewardItemAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    [Authored]
    private SceneObject _glare = null!;

    [Authored]
    private SceneObject _idleParticles = null!;

    public void Show(float delay)
    {
        _canvasGroup.Alpha = 0;
        Restart(_sequence).Wait(delay)
            .Call(this, static self => self.SceneObject.Active = self._glare.Active = self._idleParticles.Active = true)
            .PunchScale(_rect, new Vector3(0.2f), 0.3f, 0).With.Alpha(_canvasGroup, 1, 0.2f);
    }

    public void Gacha()
    {
        var pace = 0.4f + (Runtime.Random.NextSingle() * 0.3f);
        Restart(_sequence).Wait(pace).Show(_glare).PunchScale(_rect, new Vector3(0.15f), 0.3f * pace, 0)
            .At(1.4f * pace).Alpha(_canvasGroup, 0, 0.3f * pace);
    }

    public void Clear()
    {
        _sequence.Kill();
        (_canvasGroup.Alpha, _rect.LocalScale, _idleParticles.Active) = (1, Vector3.One, false);
    }
}
