using Client.Kit;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Leads to videos that bring rewards.</summary>
public sealed class CinemaBannerWidget : Component
{
    [Authored]
    private Text _videoAdsCount = null!;

    public Button CinemaButton = null!;

    public void UpdateView(int videoAdsCount) => _videoAdsCount.Write(videoAdsCount);
}

/// <summary>Leads to premium, while the player has none.</summary>
public sealed class PremiumBannerWidget : Component
{
    public Button Button = null!;
}

/// <summary>A container of the black market that is there for a short time.</summary>
public sealed class ScheduledShardsContainerBannerWidget : Component
{
    /// <summary>By the container's style.</summary>
    [Authored]
    private BaseStyleComponent _style = null!;

    [Authored]
    private TimerWidget _timer = null!;

    public Button Button = null!;

    public void SetContainerStyle(int style) => _style.ApplyStyle(style);

    public void SetTimer(TimeSpan timeLeft) => _timer.Show(timeLeft);
}
