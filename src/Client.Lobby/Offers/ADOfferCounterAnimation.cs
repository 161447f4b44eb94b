using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Lets the count of watched videos pulse when it rises. Call it after the new count was written.</summary>
public sealed class ADOfferCounterAnimation : UiAnimation
{
    private static readonly Vector3 Pulse = new(0.2f, 0.2f, 0);

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _text = null!;

    [Authored]
    private Image _glow = null!;

    public void RiseCount()
    {
        var sequence = Restart(_sequence).Unscaled();
        Rest();
        _glow.SceneObject.Active = true;
        sequence.Alpha(_glow, 0.4f, 0.6f).Ease(Ease.Flash(2)).With.PunchScale(_glow.Transform, Pulse, 0.4f, 5, 0)
            .At(0.1f).PunchScale(_text, Pulse, 0.5f, 5, 0).Hide(_glow.SceneObject);
    }

    protected override void OnEnabled() => Rest();

    private void Rest()
    {
        (_text.LocalScale, _glow.Transform.LocalScale, _glow.Alpha) = (Vector3.One, Vector3.One, 0);
        _glow.SceneObject.Active = false;
    }
}
