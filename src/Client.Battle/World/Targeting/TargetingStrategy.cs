using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>One rule of targeting. Those later in the list see what the earlier ones changed in the same frame.</summary>
public abstract class TargetingStrategy
{
    public virtual void Init(GameState gameState, uint clientId)
    {
    }

    /// <summary>The player plays another creature.</summary>
    public virtual void UpdateTharn(TharnTargetingSettings settings)
    {
    }

    /// <summary>The input of the frame.</summary>
    public virtual void PreUpdate(in Sample input)
    {
    }

    public abstract void PostUpdate(GameState gameState, AimTarget aim);
}
