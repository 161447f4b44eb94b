namespace Tharn.Net.Gameplay;

/// <summary>How far the server's states lag behind; above 3 ticks the player is warned.</summary>
public interface IBadConnectionDataStorage
{
    /// <summary>The server tick that should have arrived by now.</summary>
    int LastLocalTick { set; }

    /// <summary>The newest server tick that has arrived.</summary>
    int LastAccTick { set; }

    int Diff { get; }
}

public sealed class BadConnectionDataStorage : IBadConnectionDataStorage
{
    public int LastLocalTick { get; set; }

    public int LastAccTick { get; set; }

    public int Diff => LastLocalTick - LastAccTick;
}

/// <summary>Nobody warns a bot.</summary>
public sealed class BotBadConnectionDataStorage : IBadConnectionDataStorage
{
    public int LastLocalTick { get; set; }

    public int LastAccTick { get; set; }

    public int Diff => 0;
}
