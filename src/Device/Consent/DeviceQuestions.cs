namespace VX.NativeServices;

/// <summary>What a player is asked when he starts the game. On this machine nothing has to be, so that he begins with the game.</summary>
[Flags]
public enum DeviceQuestions
{
    None = 0,
    Age = 1,
    Agreement = 2,

    /// <summary>Of advertisements and statistics.</summary>
    Purposes = 4,
}
