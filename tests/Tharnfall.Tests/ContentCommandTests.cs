using Engine;
using Tharnfall.Commands;

namespace Tharnfall.Tests;

public sealed class ContentCommandTests
{
    [Fact]
    public void TheProjectsOwnContentHasNoMistakes()
    {
        using var runtime = new Runtime();
        Assert.Empty(new ContentLibrary(ContentCommand.Types, FolderSource.FindAbove("content")).Check());
    }
}
