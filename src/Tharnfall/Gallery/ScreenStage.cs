using Client.Texts;
using Client.View;
using Engine;
using Engine.Desktop;
using Session.Preferences;
using Tharn.Content;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>Shows a screen's template as it is authored, and lends its canvas to other stages.</summary>
internal sealed class ScreenStage : IUiRootProvider
{
    private readonly Lazy<GameContent> _game;

    public ScreenStage(Runtime runtime)
    {
        var library = Library = ContentFiles.Open(ContentHalf.Both, ContentCommand.Print);
        PictureImport.AddTo(library);
        _game = new Lazy<GameContent>(() => new GameContent(library));
        Resources = new DirectResourceProvider(library, runtime);
        Templates = new PrefabsProvider(Resources);
        LocalizationWrapper.Localization = new Localization(
            library.Load<LocalizationSettings>(LocalizationSettings.FileName),
            new TextTable(library.Load<TextAsset>(TextTable.FileName).Text),
            PrefsDataProvider.InMemory().CommonData, Device.SystemLanguage);
        UiRoot = library.Load<SceneObject>("uiroot.prefab").Instantiate();
    }

    public GameContent Game => _game.Value;

    public ContentLibrary Library { get; }

    public IResourceProvider Resources { get; }

    public PrefabsProvider Templates { get; }

    public SceneObject UiRoot { get; }

    public Camera? UiCamera => null;

    public ITouchIndication? TouchIndicationWidget => null;

    public float ScaleFactor => 1;

    public SceneObject? ShowTemplate(string name) =>
        Templates.GetPrefabSync(name + ContentLibrary.TemplateEnding, UiRoot)?.Instantiate(UiRoot.Transform);
}
