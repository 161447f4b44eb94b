using Tharn.Sim;

namespace Client.Battle;

/// <summary>The camera of those who film the game.</summary>
public interface IVideoProdUpdater
{
    /// <summary>The camera flies by itself, and nobody aims.</summary>
    bool FreeCameraMode { get; }

    /// <summary>It leads the battle's camera after another player.</summary>
    bool Spectator { get; }

    /// <summary>The player's creature has come into play.</summary>
    void OnEnter();

    void PostUpdate(GameState gs, double deltaTime);
}

/// <summary>For clients that nobody films with.</summary>
public sealed class FakeVideoProdUpdater : IVideoProdUpdater
{
    public bool FreeCameraMode => false;

    public bool Spectator => false;

    public void OnEnter()
    {
    }

    public void PostUpdate(GameState gs, double deltaTime)
    {
    }
}
