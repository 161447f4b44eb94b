using Client.Screens;
using Session.Models;

namespace Client.Lobby;

/// <summary>Whoever is asked whether he leaves the game answers first: nothing opens behind the question, nor over it.</summary>
public sealed class LeaveGameSequenceElement(ICommonDialog question) : IPopupSequenceElement
{
    public bool TryShow(IApplicationModel applicationModel) => question.IsShown;

    public void Update(IApplicationModel applicationModel, out bool keepShowing) => keepShowing = question.IsShown;
}
