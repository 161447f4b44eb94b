using Client.Results;
using Engine;
using Tharn.Content;
using VX.Common.Engine;

namespace Tharnfall.Commands;

/// <summary>Looks after the authored files: <c>content check</c> finds mistakes, <c>content skeleton Widget</c> starts a template.</summary>
public static class ContentCommand
{
    public static readonly Command Command = new("content", "check the content files, or write a first template: content skeleton <class>", Run);

    /// <summary>Every class that content files may name.</summary>
    public static TypeCatalog Types { get; } =
        new(typeof(CoroutineManager).Assembly, typeof(CommonPrefabHub).Assembly, typeof(FutureAdapter<>).Assembly);

    private static int Run(Arguments arguments)
    {
        var action = arguments.Word();
        var name = arguments.Word();
        var folder = arguments.Text("folder");
        arguments.End();
        return action switch
        {
            "check" when name is null => Check(folder is null ? FolderSource.FindAbove("content") : new FolderSource(folder)),
            "skeleton" when name is not null => WriteSkeleton(name),
            _ => throw new UsageException("say \"check\", or \"skeleton\" and a class."),
        };
    }

    private static int Check(FolderSource source)
    {
        using var runtime = new Runtime();
        var library = new ContentLibrary(Types, source);
        library.Import(".svg", static (_, data) => VectorPicture.Read(data));
        var problems = library.Check();
        foreach (var problem in problems) Console.Error.WriteLine(problem);
        Console.WriteLine(problems.Count == 0 ? $"{library.Keys.Count} files, no mistakes." : $"{problems.Count} mistakes in {library.Keys.Count} files.");
        return problems.Count == 0 ? 0 : 1;
    }

    private static int WriteSkeleton(string name)
    {
        var type = Types.Find(name, typeof(Component), out var problem) ?? throw new UsageException(problem + ".");
        Console.Write(new SkeletonWriter(Types).Write(type));
        return 0;
    }
}
