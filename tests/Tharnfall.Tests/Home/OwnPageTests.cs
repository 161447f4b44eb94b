using Client.Lobby;

namespace Tharnfall.Tests.Home;

public sealed class OwnPageTests
{
    /// <summary>He has left it, or fights it on another device.</summary>
    [Fact]
    public void AMatchThatEndsWhileAPlayerReadsHisRecordIsInIt()
    {
        using var visitor = new Visitor(framesToAnswer: 0);
        visitor.CloseAll();
        var before = Open();
        visitor.Finish();
        visitor.Settle();
        var after = visitor.Texts.ToArray();
        Assert.NotEqual(before, after);

        visitor.CloseAll();
        Assert.Equal(Open(), after);

        string[] Open()
        {
            visitor.Click(visitor.FindButtons().Single(static button => button.Key.EndsWith("/Place/Player")).Value);
            visitor.Settle();
            Assert.Equal(nameof(PlayerProfileViewState), visitor.Place);
            return [.. visitor.Texts];
        }
    }
}
