using VX.Common.Utils;

namespace Vx.Tests;

public sealed class EventFilesTests
{
    [Fact]
    public void ADayHasAFileAndOldDaysGo()
    {
        using var folder = new TemporaryFolder();
        var day = 1;
        using (var events = new EventFiles(folder.Path, () => $"day {day}", kept: 2))
        {
            for (; day <= 3; day++)
            {
                events.Write("first");
                events.Write("second");
            }
        }

        Assert.Equal(["day 2.jsonl", "day 3.jsonl"], Directory.GetFiles(folder.Path).Select(Path.GetFileName).Order());
        Assert.Equal(["first", "second"], File.ReadAllLines(Path.Combine(folder.Path, "day 3.jsonl")));
    }
}
