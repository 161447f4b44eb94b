using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A small medal behind a player's name.</summary>
public sealed class MedalWidget : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _glare = null!;

    public Image Icon = null!;
    public ColorStyleComponent IconStyle = null!;

    public void SelfGlarePlay()
    {
        _glare.AnchoredPosition = new Vector2(-40, 40);
        Restart(_sequence).Unscaled().Position(_glare, new Vector2(40, -40), 1);
    }
}
