using Client.Kit;
using Engine;

namespace Client.Lobby;

/// <summary>Leads to offers: how many there are, and how long the first of them stays.</summary>
public sealed class OffersBannerWidget : Component
{
    /// <summary>There is one that the player has not seen.</summary>
    [Authored]
    private SceneObject _newMarker = null!;

    [Authored]
    private Text _offersCount = null!;

    [Authored]
    private TimerWidget _timer = null!;

    public Button Button = null!;

    public void UpdateView(bool hasNew, int offersCount, int timerSeconds)
    {
        _newMarker.Active = hasNew;
        _offersCount.Write(offersCount);
        _timer.Show(TimeSpan.FromSeconds(timerSeconds));
    }
}
