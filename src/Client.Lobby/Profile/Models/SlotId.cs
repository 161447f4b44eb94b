namespace Client.Lobby;

/// <summary>A place in a row of slots.</summary>
/// <param name="Index">From 0.</param>
/// <param name="Number">As players count, from 1.</param>
public readonly record struct SlotId(int Index, int Number)
{
    /// <summary>Where there is only one.</summary>
    public static readonly SlotId Single = new(0, 1);

    public override string ToString() => $"#{Number} (index:{Index})";
}
