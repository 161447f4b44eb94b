using Engine;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>Base of the steps of the session with the backend. Each is made anew when its turn comes.</summary>
public abstract class MetaModelStateBase(MetaModel model)
    : GenericContext.State<MetaModelStateBase>(model.Services.Analytics, "meta_model_state_change")
{
    public abstract MetaState State { get; }

    public virtual IReadOnlyCollection<AuthResult.Player> PlayerAmbiguous => [];

    /// <summary>Cleared by a command that no backend could take.</summary>
    public bool IsValidSinceLastRequest { get; set; } = true;

    protected MetaModel Model => model;

    protected MetaServices Services => model.Services;

    /// <summary>Once a frame.</summary>
    public virtual void Update(TimeData timeData)
    {
    }
}
