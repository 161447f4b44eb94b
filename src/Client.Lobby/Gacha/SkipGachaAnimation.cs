using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Lets the words that say how to go on breathe while a container opens.</summary>
public sealed class SkipGachaAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sequenceLoop = new();

    [Authored]
    private CanvasGroup _skip = null!;

    protected override void OnEnabled()
    {
        _skip.Alpha = 0;
        Restart(_sequence).Unscaled().Wait(0.2f).Alpha(_skip, 0.75f, 0.1f)
            .Call(this, static self => self.Restart(self._sequenceLoop).Unscaled().Alpha(self._skip, 0.2f, 2).Ease(Ease.Flash(2)).Loop());
    }
}
