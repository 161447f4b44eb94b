using Client.Lobby;
using Engine;
using Session.Models;
using Tharn.Meta;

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

    /// <summary>On the next level of the first creature for which there is enough.</summary>
    private void Spend()
    {
        _hasSpent = true;
        var player = client.Meta.LatestPlayerSnapshot!;
        var tharn = player.DropTeam.FindAllInstalledTharn().FirstOrDefault(tharn =>
            tharn.GetUpgradePrice().TryGetValue(out var price) && new TharnMoney(player.Wallet.Soft, player.Wallet.Hard).CanAfford(price));
        if (tharn is not null) _ = client.Meta.UpgradeTharn(tharn.Id.Value);
    }
}
