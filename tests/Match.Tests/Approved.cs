
namespace Tharn.Tests;

/// <summary>
/// Compares a long text with the one that people approved, so that a change shows in a review. The approved file stands beside its test and
/// is an embedded resource under its file name.
/// </summary>
internal static class Approved
{
    public static void Check(string file, string text, ITestOutputHelper output)
    {
        using var approved = new StreamReader(typeof(Approved).Assembly.GetManifestResourceStream(file)!);
        if (approved.ReadToEnd() == text) return;
        var received = Path.Combine(AppContext.BaseDirectory, file);
        File.WriteAllText(received, text);
        output.WriteLine($"The text changed. If you mean it, put {received} in place of the {file} beside this test.");
        Assert.Fail($"{file} is not what was approved.");
    }
}
