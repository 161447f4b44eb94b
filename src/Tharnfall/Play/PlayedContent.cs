using Engine;
using Engine.Desktop;
using Tharn.Content;
using Tharn.Sim.Physics;
using Workshop;

namespace Tharnfall.Play;

/// <summary>Both halves of the content for a process that hosts and shows matches.</summary>
public sealed class PlayedContent : IDisposable
{
    private readonly HostContent _host;

    public PlayedContent(Runtime runtime)
    {
        var library = ContentFiles.Open(ContentHalf.Both);
        PictureImport.AddTo(library);
        Resources = new DirectResourceProvider(library, runtime);
        Templates = new PrefabsProvider(Resources);
        Templates.Initialize(editorMode: false);
        _ = new UiSettingsWrapper(library.Load<UiSettings>(UiSettings.FileName));
        _host = new HostContent(library, Templates);
    }

    public GameContent Game => _host.Game;

    public ITharnPrefabProvider Physics => _host.Physics;

    public IResourceProvider Resources { get; }

    public PrefabsProvider Templates { get; }

    public CommonPrefabHub Hub => Templates.CommonPrefabHub!;

    public void Dispose() => _host.Dispose();
}
