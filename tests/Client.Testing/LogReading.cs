using Engine;

namespace Client.Testing;

public static class LogReading
{
    /// <summary>What follows these words, in each line that has them.</summary>
    public static IEnumerable<string> After(this LogRecorder log, string head) =>
        log.Lines.Select(line => line.Text.Split(head)).Where(parts => parts.Length > 1).Select(parts => parts[1]);
}
