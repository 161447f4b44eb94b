using Client.Content;
using Engine;
using Engine.Desktop;
using Tharn.Content;
using Tharn.Sim.Physics;
using Tharn.Startup;
using Workshop;

namespace Tharnfall.Play;

/// <summary>Both halves of the content for a process that hosts and shows matches.</summary>
/// <param name="host">What matches need of it.</param>
/// <param name="resources">The whole, for those who show them.</param>
/// <param name="launch">What the client runs with.</param>
public sealed class PlayedContent(HostContent host, IResourceProvider resources, LaunchSettings launch) : IDisposable
{
    public GameContent Game => host.Game;

    public ITharnPrefabProvider Physics => host.Physics;

    public IResourceProvider Resources => resources;

    public LaunchSettings Launch => launch;

    public PrefabsProvider Templates => host.Templates;

    public CommonPrefabHub Hub => Templates.CommonPrefabHub!;

    /// <summary>Everything, with pictures that can be drawn.</summary>
    /// <param name="builder">Null for one that builds all of it.</param>
    public static ContentLibrary OpenLibrary(ContentBuilder? builder = null)
    {
        var library = ContentFiles.Open(ContentHalf.Both, builder: builder);
        PictureImport.AddTo(library);
        return library;
    }

    /// <summary>Opens everything at once, for whoever has no start-up.</summary>
    public static PlayedContent Open(Runtime runtime)
    {
        var library = OpenLibrary();
        var resources = new DirectResourceProvider(library, runtime);
        var templates = new PrefabsProvider(resources);
        templates.Initialize(editorMode: false);
        _ = new UiSettingsWrapper(library.Load<UiSettings>(UiSettings.FileName));
        return new PlayedContent(new HostContent(library, templates), resources, library.Load<LaunchSettings>("launchsettings.asset"));
    }

    public void Dispose() => host.Dispose();
}
