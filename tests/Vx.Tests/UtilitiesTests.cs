using System.ComponentModel;
using Engine;
using VX.Common.Collections;
using VX.Common.Extensions;
using VX.Common.Utils;
using VX.Common.Utils.Constructor;

namespace Vx.Tests;

public sealed class UtilitiesTests
{
    public enum Colour
    {
        Red = 1,
        Blue = 4,
    }

    public interface IShape;

    [Theory]
    [InlineData("/a/b/c/", "/a/b/d/e.txt", "../d/e.txt")]
    [InlineData("/a/b/", "/a/b/c/d.txt", "c/d.txt")]
    [InlineData("/a/b/c.txt", "/a/b/d.txt", "../d.txt")]
    [InlineData("/a/b", "/a/b", "b")]
    public void PathsLeadFromOneToTheOther(string from, string to, string expected) =>
        Assert.Equal(expected, PathUtils.GetRelativePath(from, to));

    [Fact]
    public void PathsWithoutACommonBaseAreRefused()
    {
        var error = Assert.Throws<ArgumentException>(() => PathUtils.GetRelativePath("C:/a", "D:/a"));
        Assert.StartsWith("Paths do not have a common base", error.Message);
        Assert.Equal("../c/", new DirectoryInfo("/a/b").GetRelativePathTo(new DirectoryInfo("/a/c")));
    }

    [Fact]
    public void FilesAreTakenAsTheyAre()
    {
        using var folder = new TemporaryFolder();
        var path = folder["new/a.txt"];
        Assert.Null(FileTools.ReadAllBytes(path));
        Assert.Null(FileTools.ReadFileLines(path));
        Assert.Null(MD5.CalculateFileMD5(path));
        FileTools.WriteAllBytes(path, []);
        Assert.False(FileTools.CopyFile(path, folder["b"]));

        FileTools.AppendAllText(path, new string('x', 100));
        FileTools.WriteToFile(new MemoryStream("abc"u8.ToArray()), path);
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", MD5.CalculateFileMD5(path));
        Assert.True(FileTools.CopyFile(path, folder["other/b"]));
        using (new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            Assert.False(FileTools.DeleteFile(path));
            FileTools.MoveFiles(path, folder["c"]);
        }

        // Onto itself it stays.
        Assert.True(FileTools.CopyFile(path, path));
        FileTools.MoveFiles(path, folder["new/../new/a.txt"]);
        FileTools.MoveFiles(path, folder["other/b"]);
        Assert.False(File.Exists(path));
        Assert.Equal("abc", FileTools.ReadAllText(folder["other/b"]));
        Assert.Equal("other", FileTools.GetDirName(folder["other/b"]));
        Assert.True(FileTools.DeleteDirectory(folder["other"]));
    }

    [Fact]
    public void StreamsAreReadInFullOrNotAtAll()
    {
        var source = new MemoryStream(new byte[1000]);
        Assert.Throws<ArgumentException>(() => StreamUtils.Copy(source, new MemoryStream(), new byte[127]));
        var copy = new MemoryStream();
        StreamUtils.Copy(source, copy, new byte[128]);
        Assert.Equal(1000, copy.Length);
        source.Position = 995;
        Assert.Throws<EndOfStreamException>(() => StreamUtils.ReadFully(source, new byte[6]));
        Assert.Throws<ArgumentOutOfRangeException>("count", () => StreamUtils.ReadFully(source, new byte[6], 4, 3));
    }

    [Theory]
    [InlineData("MaxHealth", "Max Health")]
    [InlineData("UIWindow", "UI Window")]
    [InlineData("PlayerID", "Player ID")]
    [InlineData("Level2Boss", "Level2 Boss")]
    [InlineData("My Value", "My Value")]
    [InlineData(null, "")]
    public void NamesBecomeWords(string? name, string words) => Assert.Equal(words, name.ToHumanReadableFormat());

    [Theory]
    [InlineData(0.5f, 1, 4, 1, 0.375f)]
    [InlineData(2f, 2, 4, 3, 1f)]
    [InlineData(-1f, 0, 4, 1, 0f)]
    public void ProgressOfAStepIsPartOfTheWhole(float progress, int index, int steps, int length, float whole) =>
        Assert.Equal(whole, progress.LerpProgress(index, steps, length));

    [Fact]
    public void ACallbackThatFailsStopsNoOther()
    {
        using var log = EngineLog.Record();
        var called = new List<string>();
        Action<string, int>? callbacks = null;
        callbacks.InvokeSafe("nobody", 0);
        callbacks += (text, number) => called.Add(text + number);
        callbacks += (_, _) => throw new InvalidOperationException("broken");
        callbacks += (text, _) => called.Add(text);
        // A game counts such failures: none may be written past it.
        var reported = new List<string>();
        EngineLog.Reporter = exception =>
        {
            lock (reported) reported.Add(exception.Message);
            EngineLog.WriteException(exception);
        };
        callbacks.InvokeSafe("a", 1);
        EngineLog.Reporter = EngineLog.WriteException;
        Assert.Equal(["a1", "a"], called);
        Assert.Single(log.Errors);
        Assert.Contains("broken", reported);
    }

    [Fact]
    public async Task ARegistrationEndsWithItsTaskWhateverBecameOfIt()
    {
        var source = new CancellationTokenSource();
        var cancelled = false;
        var registration = source.Token.Register(() => cancelled = true);
        await Assert.ThrowsAsync<IOException>(() => Task.FromException<int>(new IOException()).ThenDispose(registration));
        source.Cancel();
        Assert.False(cancelled);
    }

    [Fact]
    public void AListTellsOfEachChangeOnceAndABatchOnlyAtItsEnd()
    {
        var list = new ObservableList<int>();
        var told = 0;
        list.ListModified += () =>
        {
            told++;
            list.Sort();
        };
        list.AddRange([3, 1, 2]);
        Assert.False(list.Remove(7));
        Assert.Equal(2, told);
        using (list.BatchOperation())
        {
            list.Add(0);
            list.RemoveAt(2);
        }

        Assert.Equal(3, told);
        Assert.Equal([0, 1, 2], list);
    }

    [Fact]
    public void ATreeFindsWhatWasAddedAndWalksAllOfIt()
    {
        var root = new TreeNode<string>("root");
        var leaf = root.AddChild("a").AddChild("b").AddChild("c");
        var subtree = new TreeNode<string>("x");
        subtree.AddChild("y");
        root.AddChild(subtree);

        Assert.Same(leaf, root.FindTreeNode(node => node.Data == "c"));
        Assert.Null(root.FindTreeNode(node => node.Data == "y"));
        Assert.Equal(["root", "a", "b", "c", "x", "y"], root.Select(node => node.Data));
        Assert.Equal((3, true, false), (leaf.Level, leaf.IsLeaf, leaf.IsRoot));
    }

    [Fact]
    public void AnItemMovesWithinItsListAndTellsBothSteps()
    {
        var list = new List<string> { "a", "b", "c" };
        var controller = new ListPositionController<string>("c", list);
        var places = new List<int>();
        controller.IndexChanged += (_, place) => places.Add(place);
        Assert.True(controller.IsLast);
        controller.ChangeIndex(0);
        Assert.Equal(["c", "a", "b"], list);
        Assert.Equal((0, true), (controller.Index, controller.IsFirst));
        controller.Remove();
        Assert.Equal([-1, 0, -1], places);
    }

    [Fact]
    public void ADescriptionBecomesItsObject()
    {
        var info = new ConstructorInfo<IShape> { Type = typeof(Target) };
        Assert.Equal("Target(Int32 count, String name, Colour colour, List<String> more)", info.ConstructorName);
        Assert.Equal([0, null, Colour.Red], info.Params.Values.Take(3));

        info.Params["count"] = 3L;
        info.Params["colour"] = "Blue";
        info.Properties["Size"] = "7";
        var target = info.CreateInstance<Target>()!;
        Assert.Equal((3, Colour.Blue, 7, 5), (target.Count, target.Colour, target.Size, info.Properties.Count + 3));
        Assert.Null(info.CreateInstance<string>());

        info.Properties["Gone"] = 1;
        var error = Assert.Throws<Exception>(() => info.CreateInstance());
        Assert.Equal("Can't fill properties for instance of class 'Target'\nCan't find property 'Gone' in type 'Target'\n", error.Message);

        info.TypeName = "no such type";
        Assert.Null(info.GetConstructorType());
        Assert.Equal(3, info.Params["count"]);
        info.TypeName = typeof(Target).AssemblyQualifiedName!;
        Assert.Equal(["Size", "Note"], info.Properties.Keys);
        Assert.Equal(7, info.Properties["Size"]);
    }

    [Fact]
    public void DescriptionsComeFromTheirAnnotations()
    {
        var descriptions = new ConstructorDescriptions(typeof(Target), typeof(Target).GetConstructors()[0]);
        Assert.True(descriptions.TryGetDescription("count", out var count));
        Assert.Equal(("how many", ""), (count, descriptions.Description));
        Assert.False(descriptions.TryGetDescription("missing", out _));
    }

    [Fact]
    public void ImplementorsAreFoundWhereverTheyAre()
    {
        Assert.Equal([typeof(Target)], ReflectionUtils.CollectImplementorTypes<IShape>());
        Assert.Equal([typeof(Hidden)], ReflectionUtils.CollectImplementorTypes<Base>());
    }

    public abstract class Base;

    public sealed class Hidden : Base
    {
        private Hidden()
        {
        }
    }

    public sealed class Target([Description("how many")] int count, string name, Colour colour, List<string> more) : IShape
    {
        public int Count => count;

        public Colour Colour => colour;

        public int Size { get; set; }

        public string? Note { get; set; } = name + more.Count;
    }
}
