using Client.Tutorials;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Runs the creature choice while it is open and says whom the player sends in.</summary>
public sealed class TharnSelectUpdater : IDisposable
{
    private readonly ITharnSelectWindow _window;
    private readonly ITutorialModel _tutorialModel;
    private readonly TharnCardCollectionUpdater _cardCollection;
    private readonly BattleInfoBarUpdater _battleInfoBarUpdater;
    private TutorialFlag? _currentFlag;
    private bool _tutorialEnabled;

    public TharnSelectUpdater(
        ITharnSelectWindow window, GameState state, uint clientId, ITutorialModel tutorialModel, TharnSelectServices services)
    {
        (_window, _tutorialModel) = (window, tutorialModel);
        _cardCollection = new TharnCardCollectionUpdater(window, services, state, clientId);
        _battleInfoBarUpdater = new BattleInfoBarUpdater(window.BattleInfoBar, state, clientId);
        window.SetActiveSelectButton(false);
    }

    public void PostUpdate(GameState state, uint clientId)
    {
        _battleInfoBarUpdater.Update(state, clientId, false);
        _cardCollection.Update(state, clientId);
        _window.SetActiveSelectButton(_cardCollection.HasSelectableCards);
        if (_tutorialModel.TutorialIsEnabled != _tutorialEnabled)
        {
            SetTutorial(false);
            _tutorialEnabled = _tutorialModel.TutorialIsEnabled;
        }

        if (_window.IsSelectionChanged && _currentFlag is not null) SetTutorial(true);
    }

    /// <summary>Shows the hint that fits the size of the team. Call it with false when the choice opens.</summary>
    public void SetTutorial(bool tharnChosen)
    {
        var cardCount = _cardCollection.Cards.Count;
        _currentFlag = _tutorialModel.GetFlag(TutorialFlagType.ChooseTharn);
        if (cardCount > 1 && _currentFlag is not { CanBeShown: true })
            _currentFlag = _tutorialModel.GetFlag(TutorialFlagType.ChooseTharn2Slot);
        if (cardCount >= 3 && _currentFlag is not { CanBeShown: true })
            _currentFlag = _tutorialModel.GetFlag(TutorialFlagType.ChooseTharn3Slot);
        if (_currentFlag is not { CanBeShown: true } flag)
        {
            _window.HideTutorial();
            return;
        }

        flag.IsShown = true;
        _tutorialModel.FlagViewCountIncrement(flag);
        _window.ShowTutorial(flag, tharnChosen);
    }

    /// <summary>True in the frame in which the player confirms.</summary>
    public bool TryGetConfirmedSelection(out uint dropTeamId)
    {
        dropTeamId = 0;
        if (!_window.IsConfirmed) return false;
        if (_cardCollection.GetSelectedCard() is not { } card)
        {
            Log.Warning("Confirm button pressed while neither card is selected. Ignoring...");
            return false;
        }

        if (_currentFlag is not null) _tutorialModel.SetFlagAsFinished(_currentFlag, TutorialFlagResult.Completed);
        dropTeamId = card.DropTeamId;
        return true;
    }

    public void Dispose() => _cardCollection.Dispose();
}
