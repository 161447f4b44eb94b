namespace Tharn.Server.Meta;

/// <summary>What a server does with its backend again and again, while they are connected and the server has time for it.</summary>
public interface IGameMetaMode
{
    /// <summary>One step, on the main thread.</summary>
    void Update();

    /// <summary>Act at the next step, however early that is.</summary>
    void Immediate();
}

/// <summary>Before the start, and after a shut-down.</summary>
public sealed class PassiveGameMetaMode : IGameMetaMode
{
    public void Update()
    {
    }

    public void Immediate()
    {
    }
}
