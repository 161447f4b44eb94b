using Client.Lobby;
using Engine;
using Session.Models;

namespace Tharnfall.Play;

/// <summary>Lives a scripted player's life between the matches: hears what there is to hear, improves a creature, and plays on.</summary>
internal sealed class ScriptedHome(PlayedClient client, ScriptHands hands, float readsSeconds)
{
    private const float SecondsBetweenPresses = 0.5f;

    private float _wait;
    private bool _hasSpent;

    public void Play(float seconds)
    {
        if (client.Place is not LobbyViewState lobby)
        {
            (_wait, _hasSpent) = (readsSeconds, false);
            return;
        }

        _wait -= seconds;
        if (_wait > 0) return;
        _wait = SecondsBetweenPresses;
        if (lobby.IsBusy) hands.Hold(Key.Escape);
        else if (!_hasSpent) Spend();
        else if (client.Screens.GetComponentInChildren<PlayButtonWidget>() is { } buttons) hands.Click(buttons.Play);
    }

    /// <summary>On the first creature that has learnt enough for its next level.</summary>
    private void Spend()
    {
        _hasSpent = true;
        var player = client.Meta.LatestPlayerSnapshot!;
        foreach (var tharn in player.DropTeam.FindAllInstalledTharn())
        {
            if (tharn.MaxLevelInRank || tharn.ExpToNextLevel > 0) continue;
            _ = client.Meta.UpgradeTharn(tharn.Id.Value);
            return;
        }
    }
}
