using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>Nothing covers a creature that walks up for the first time.</summary>
/// <param name="isTharnMoving">The player has come to the lobby to see that.</param>
public sealed class LobbyCameraMovingSequenceElement(ILobby3DView lobby3DView, bool isTharnMoving) : IPopupSequenceElement
{
    public bool TryShow(IApplicationModel applicationModel) => isTharnMoving && lobby3DView.IsCameraMoving;

    public void Update(IApplicationModel applicationModel, out bool keepShowing) => keepShowing = lobby3DView.IsCameraMoving;
}
