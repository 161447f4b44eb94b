using Client.Screens;

namespace Client.Startup;

/// <summary>Tells the player once that the match does not exist any more.</summary>
public sealed class GameNotFoundPopupUpdater(IGameNotFoundPopup popup)
{
    private bool _wasShown;
    private bool _isShown;

    /// <param name="gameNotFound">As the model says in this frame.</param>
    /// <param name="skipTheRest">The player has still to confirm it.</param>
    /// <param name="confirmed">The player has just done so: leave.</param>
    public void PostModelUpdate(bool gameNotFound, out bool skipTheRest, out bool confirmed)
    {
        (skipTheRest, confirmed) = (false, false);
        if (gameNotFound && !_wasShown)
        {
            popup.Show();
            _wasShown = _isShown = true;
        }

        if (!_isShown) return;
        // Whoever else has closed it has taken the question with it.
        confirmed = popup.Confirmed || !popup.IsShown;
        skipTheRest = !confirmed;
        if (!confirmed) return;
        popup.Hide();
        _isShown = false;
    }
}
