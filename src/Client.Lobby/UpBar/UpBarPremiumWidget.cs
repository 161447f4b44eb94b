using Client.Kit;
using Client.Screens;
using Engine;

namespace Client.Lobby;

/// <summary>Premium runs, and for how long.</summary>
public sealed class UpBarPremiumWidget : Component
{
    public TimerWidget DateTime = null!;
    public Button Button = null!;
    public PremiumTooltipWidget PremiumTooltipWidget = null!;
}
