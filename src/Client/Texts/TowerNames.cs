namespace Client.Texts;

/// <summary>The letters by which towers are known, as texts that are made once.</summary>
public static class TowerNames
{
    private static readonly string[] Names = [.. Enumerable.Range(0, 128).Select(char.ConvertFromUtf32)];

    public static string Of(int tag) => (uint)tag < Names.Length ? Names[tag] : ((char)tag).ToString();
}
