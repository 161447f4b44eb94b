using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Lets the picture of what holds strands flicker every few seconds.</summary>
public sealed class DNAShardAnimation : UiAnimation
{
    private const float Usual = 0.95f;

    private readonly SequenceSlot _sequenceAlpha = new();

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    protected override void OnEnabled()
    {
        _canvasGroup.Alpha = Usual;
        Restart(_sequenceAlpha).Wait(3.3f).Alpha(_canvasGroup, 0.75f, 0.1f).Alpha(_canvasGroup, 1, 0.4f)
            .Alpha(_canvasGroup, 0.5f, 0.1f).Alpha(_canvasGroup, Usual, 0.7f).Loop();
    }
}
