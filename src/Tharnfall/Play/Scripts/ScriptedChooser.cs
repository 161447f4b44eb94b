using Client.Battle;
using Engine;

namespace Tharnfall.Play;

/// <summary>Gets a scripted player through the screens between the fights: looks at each for a while, chooses, and goes on.</summary>
internal sealed class ScriptedChooser(PlayedClient client, ScriptHands hands, float readsSeconds)
{
    private const float SecondsBetweenPresses = 0.5f;

    private BattleState? _screen;
    private float _wait;
    private bool _hasChosen;
    private int _card = -1;

    public void Play(float seconds)
    {
        if (client.Battle != _screen) (_screen, _wait, _hasChosen) = (client.Battle, readsSeconds, false);
        _wait -= seconds;
        if (_wait > 0 || _screen is null or BattleState.Battle) return;
        _wait = SecondsBetweenPresses;
        switch (_screen)
        {
            case BattleState.TharnSelect when !_hasChosen:
                _hasChosen = ChooseAnotherCard();
                break;
            case BattleState.SpawnPointSelect when !_hasChosen:
                _hasChosen = true;
                ChooseTower();
                break;
            case BattleState.Death when Find<KillCamWidget>() is null:
            case BattleState.Result when Find<PostCombatStatisticWidget>() is null:
                break;
            case BattleState.Death or BattleState.Result when !_hasChosen:
                (_hasChosen, _wait) = (true, readsSeconds);
                break;
            default:
                hands.Hold(Key.Space);
                break;
        }
    }

    /// <summary>The next one after the last that can be had; false while none can.</summary>
    private bool ChooseAnotherCard()
    {
        if (Find<TharnSelectWidget>() is not { Cards: var cards }) return false;
        for (var step = 1; step <= cards.Count; step++)
        {
            var card = (_card + step) % cards.Count;
            if (!cards[card].Toggle.IsInteractable) continue;
            _card = card;
            hands.Hold(Key.Digit1 + card);
            return true;
        }

        return false;
    }

    private void ChooseTower()
    {
        if (client.Model is not { GameState.WorldState: var world } model) return;
        foreach (var marker in client.Screens.GetComponentsInChildren<ChooseSpawnPointControlPointWidget>())
        {
            if (world.TeamRef[marker.PointId]?.TeamId != world.TeamRef[model.ClientId]!.TeamId) continue;
            hands.Click(marker.ButtonSelect);
            return;
        }
    }

    private T? Find<T>() where T : Component => client.Screens.GetComponentInChildren<T>();
}
