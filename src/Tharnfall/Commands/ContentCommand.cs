using System.Diagnostics;
using Client.Battle;
using Client.Lobby;
using Client.Tools;
using Client.View;
using Engine;
using Nexarch.Common;
using Nexarch.GameGateway.Client;
using Tharn.Content;
using Tharn.Server.Meta;
using Tharnfall.Audit;
using VX.Common.Engine;
using VX.NativeServices;
using Workshop;

namespace Tharnfall.Commands;

/// <summary>
/// Looks after the content: <c>content build</c> makes meshes, textures and colliders from their descriptions, <c>content check</c>
/// finds mistakes, <c>content skeleton Widget</c> starts a template.
/// </summary>
public static class ContentCommand
{
    public static readonly Command Command = new(
        "content", "build or check the game's content, or start a template: content skeleton CLASS", Run);

    private static readonly TimeSpan BackendTimeout = TimeSpan.FromSeconds(10);

    /// <summary>Every class that content files may name.</summary>
    public static TypeCatalog Types { get; } =
        new(typeof(CoroutineManager).Assembly, typeof(CommonPrefabHub).Assembly, typeof(WindowFactory).Assembly,
            typeof(BattleViewState).Assembly, typeof(Lobby3DView).Assembly, typeof(DMenu).Assembly, typeof(SceneDevice).Assembly);

    private static int Run(Arguments arguments)
    {
        var folder = arguments.Text("folder", "FOLDER", "with check: other content than the project's own");
        var backend = StartupOptions.ReadBackend(arguments, BackendCommand.DefaultMatchPort, "with check: what its players would lose");
        var halves = arguments.Flag("headless", "with build: leaves out what is only seen") ? ContentHalf.Physics : ContentHalf.Both;
        var (action, name) = (arguments.Word(), arguments.Word());
        arguments.End();
        return action switch
        {
            "build" when name is null => Build(halves),
            "check" when name is null => Check(folder, backend),
            "skeleton" when name is not null => WriteSkeleton(name),
            _ => throw new UsageException("say \"build\", \"check\", or \"skeleton\" and a class."),
        };
    }

    private static int Build(ContentHalf halves)
    {
        var clock = Stopwatch.StartNew();
        var count = ContentFiles.Builder.Build(halves, Print) + BuildCatalog();
        if (halves == ContentHalf.Both) count += ContentFiles.Pack();
        var seconds = clock.Elapsed.TotalSeconds;
        Console.WriteLine(count == 0 ? $"Nothing to build ({seconds:0.00} s)." : $"{count} built in {seconds:0.0} s.");
        return 0;
    }

    /// <summary>Beside what else was built: cache/catalog.</summary>
    private static int BuildCatalog()
    {
        using var runtime = new Runtime();
        var builder = ContentFiles.Builder;
        var catalog = new ContentLibrary(Types, new FolderSource(builder.ContentFolder)).Load<AuthoredCatalog>("catalog.asset");
        return CatalogFiles.Write(catalog.Compile().Parts, Path.Combine(builder.CacheFolder, "..", "catalog"));
    }

    internal static void Print(BuildProgress step) =>
        Console.WriteLine($"{step.Done,3}/{step.Count} {step.Name} ({step.Took.TotalSeconds:0.0} s)");

    /// <param name="backend">Where match servers come in, to see what its players would miss of the catalog that they have.</param>
    private static int Check(string? folder, (string Host, int Port)? backend)
    {
        using var runtime = new Runtime();
        var library = folder is null ? ContentFiles.Open(ContentHalf.Both, Print) : new ContentLibrary(Types, new FolderSource(folder));
        library.Import(".svg", static (_, data) => VectorPicture.Read(data));
        // A folder of its own has no databases to hold against each other.
        var problems = folder is null ? ContentAudit.Run(library) : library.Check();
        if (backend is var (host, port)) problems = [.. problems, .. FindLosses(library, host, port)];
        foreach (var problem in problems) Console.Error.WriteLine(problem);
        var mistakes = problems.Count(problem => !problem.IsWarning);
        var warnings = mistakes == problems.Count ? "" : $" Warnings: {problems.Count - mistakes}.";
        Console.WriteLine(mistakes == 0
            ? $"{library.Keys.Count} files, no mistakes.{warnings}"
            : $"{mistakes} mistakes in {library.Keys.Count} files.{warnings}");
        return mistakes == 0 ? 0 : 1;
    }

    private static IReadOnlyList<ContentProblem> FindLosses(ContentLibrary library, string host, int port)
    {
        var link = new GameGatewayTcpConnectionFactory(host, port, BackendTimeout);
        try
        {
            return CatalogAudit.FindLosses(library.Load<AuthoredCatalog>("catalog.asset"), CatalogDownloader.GetCatalog(link));
        }
        catch (NexarchException failure)
        {
            throw new UsageException($"--backend: nobody answers match servers at {host}:{port}: {failure.Message}");
        }
    }

    private static int WriteSkeleton(string name)
    {
        var type = Types.Find(name, typeof(Component), out var problem) ?? throw new UsageException(problem + ".");
        Console.Write(new SkeletonWriter(Types).Write(type));
        return 0;
    }
}
