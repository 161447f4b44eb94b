using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Power slides in from the left whenever it is shown.</summary>
public sealed class RenewPowerAnimation : UiAnimation
{
    private const float Way = -23;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _power = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    protected override void OnEnabled()
    {
        (_canvasGroup.Alpha, _power.Margins) = (0, new Vector4(Way, 0, 0, 0));
        Restart(_sequence).Wait(0.3f).Margins(_power, Vector4.Zero, 0.25f).With.Alpha(_canvasGroup, 1, 0.1f);
    }
}
