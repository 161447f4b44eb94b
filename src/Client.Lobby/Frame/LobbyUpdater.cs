using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>
/// Something that goes on while a lobby screen is open: gifts that wait, offers that run out, the player's own data along the top. Its
/// constructor asks for the screens, services and other updaters that it works with; a view state names it with
/// <see cref="BaseMetaViewState.Use{T}"/>, and it runs.
/// </summary>
public abstract class LobbyUpdater
{
    /// <summary>The screens are ready and shown.</summary>
    public virtual void Enter(IApplicationModel model)
    {
    }

    /// <summary>Each frame before the model's step: carries out what was pressed.</summary>
    /// <returns>True when nothing else may act in this frame, because the place changes or another popup has opened.</returns>
    public virtual bool Act(IModelOperations operations, IApplicationModel model) => false;

    /// <summary>The player is not the one of the last call any more, or this is the first one.</summary>
    public virtual void TakePlayer(IMetaData metaData)
    {
    }

    /// <summary>Each frame after the model's step, while there is a player and the backend can be reached.</summary>
    public virtual void Show(IMetaData metaData)
    {
    }

    /// <summary>The next place's screens are ready, and this one's are about to go.</summary>
    public virtual void Exit()
    {
    }
}

/// <summary>Leads the player from one place to another. View states are one, and updaters ask for it.</summary>
public interface IViewStateSetter
{
    void SetNewState(BaseViewState newState);
}
