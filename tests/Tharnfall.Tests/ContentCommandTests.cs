using Engine;
using Workshop;

namespace Tharnfall.Tests;

public sealed class ContentCommandTests
{
    [Fact]
    public void TheProjectsOwnContentHasNoMistakes()
    {
        using var runtime = new Runtime();
        Assert.Empty(ContentFiles.Open(ContentHalf.Both).Check());
    }
}
