using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>
/// Now and then a light runs along the bar of the player's level, as far and as bright as the bar is full, and sparks rise from it.
/// </summary>
public sealed class PlayerProfileParticlesAnimation : UiAnimation
{
    private const int MostSparks = 16;
    private const float FullWay = 1.6f;

    private readonly SequenceSlot _sequence = new();

    /// <summary>At the left end of the bar.</summary>
    [Authored]
    private Image _glare = null!;

    [Authored]
    private Slider _exp = null!;

    [Authored]
    private ParticleSystem _particle = null!;

    protected override void OnEnabled() => Rest(0.3f);

    /// <summary>It never comes to an end.</summary>
    protected override void OnHidden()
    {
        KillAll();
        _glare.Alpha = 0;
    }

    /// <summary>The bar may have grown meanwhile.</summary>
    private void Run()
    {
        var share = Math.Clamp(_exp.Value, 0, 1);
        _particle.MaxParticles = (int)(share * MostSparks);
        (_glare.Rect!.AnchoredPosition, _glare.Alpha) = (Vector2.Zero, 0);
        Restart(_sequence)
            .X(_glare.Rect, share * _exp.Rect!.Width, FullWay * share).With
            .Alpha(_glare, share > 0.2f ? 0.45f * share : 0.2f, FullWay * share).Ease(Ease.Flash(2))
            .Call(this, static self => self.Rest(5));
    }

    private void Rest(float seconds)
    {
        _glare.Alpha = 0;
        Restart(_sequence).Wait(seconds).Call(this, static self => self.Run());
    }
}
