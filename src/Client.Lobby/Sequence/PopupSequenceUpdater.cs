using Client.View;
using Engine;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>One thing that a player is told or asked when it is due, such as a new level. It is offered again and again.</summary>
public interface IPopupSequenceElement
{
    /// <summary>Nothing lies over the lobby meanwhile. What the player presses there counts once he has seen all that is due.</summary>
    bool LeavesLobbyOpen => false;

    /// <summary>It asks for money, so the player has to see how much he has.</summary>
    bool IsOffer => false;

    /// <summary>True when it is due and has begun.</summary>
    bool TryShow(IApplicationModel applicationModel);

    /// <summary>Each frame from then on.</summary>
    /// <param name="applicationModel">The client's model.</param>
    /// <param name="keepShowing">False ends it. It has to in the end, or nothing else comes.</param>
    void Update(IApplicationModel applicationModel, out bool keepShowing);
}

/// <summary>Shows what is due one after the other, each to its end. What stands first in the list is asked first, each time.</summary>
public sealed class PopupSequenceUpdater(IReadOnlyList<IPopupSequenceElement> popupSequenceElements)
{
    private IReadOnlyList<IPopupSequenceElement> _popupSequenceElements = popupSequenceElements;
    private IPopupSequenceElement? _currentElement;
    private int _beginning;

    /// <summary>Meanwhile nobody else opens anything.</summary>
    public bool IsProcessing => _currentElement is not null;

    /// <summary>The player gets something, or is told of it.</summary>
    public bool IsGiving => _currentElement is { IsOffer: false };

    /// <summary>The player has seen all that is due.</summary>
    public bool IsDone { get; private set; }

    /// <summary>The current element still runs to its end.</summary>
    public void SetSequence(IReadOnlyList<IPopupSequenceElement> popupSequenceElements) => _popupSequenceElements = popupSequenceElements;

    public void Update(IApplicationModel applicationModel)
    {
        if (_currentElement is null) ShowNext(applicationModel);
        if (_currentElement is null) return;
        _currentElement.Update(applicationModel, out var keepShowing);
        if (keepShowing) return;
        Log.Debug($"[PopupSequenceUpdater] {_currentElement.GetType().Name} has been finished");
        var (wasOpen, since) = (_currentElement.LeavesLobbyOpen, _beginning);
        // What follows takes its place at once: else the lobby would flash between the two.
        ShowNext(applicationModel);
        if (wasOpen && !IsProcessing) FrameMessage.RepeatLast(since + 1);
    }

    private void ShowNext(IApplicationModel applicationModel)
    {
        var hasPlayer = applicationModel.MetaData is { LatestPlayerSnapshot: not null };
        _currentElement = hasPlayer ? _popupSequenceElements.FirstOrDefault(element => element.TryShow(applicationModel)) : null;
        IsDone = hasPlayer && _currentElement is null;
        if (_currentElement is null) return;
        if (_currentElement.LeavesLobbyOpen) _beginning = Runtime.Current.Clock.Frame;
        Log.Debug($"[PopupSequenceUpdater] {_currentElement.GetType().Name} is being processed");
    }
}
