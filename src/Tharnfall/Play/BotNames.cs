/*
 * Turns a number into one of sixteen fixed names, starting over after the last.
 */
namespace Tharnfall.Play;

internal static class BotNames
{
    private static readonly string[] Names =
        ["Runa", "Nadir", "Tavi", "Quill", "Sable", "Ines", "Orrin", "Vesna", "Kaito", "Maren", "Juno", "Thane", "Isolde", "Bram", "Nyx",
        "Pell"];

    /// <summary>
    /// The cast keeps negative numbers in range: -1 becomes 4294967295, whose remainder by 16 is
    /// 15, Pell.
    /// </summary>
    public static string Get(int number) => Names[(int)((uint)number % Names.Length)];
}
