using System.Numerics;
using Client.Samples;
using Client.Texts;
using Client.View;
using Engine;
using Engine.Desktop;
using Session.Preferences;
using Tharn.Content;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Tests;

/// <summary>Screens with the game's own content and letters, without a window.</summary>
public sealed class StagedScreens : IUiRootProvider, IDisposable
{
    /// <summary>A line may reach over its rectangle by such a share of its height, where no letter has anything.</summary>
    private const float Spare = 0.2f;

    private readonly LogRecorder _log = EngineLog.Record();
    private readonly TextLayout _layout;

    public StagedScreens(int width = 1280, int height = 720, string language = "English")
    {
        Runtime.Screen.Resize(width, height);
        var glyphs = new GlyphStore(new InterfaceAtlas());
        Runtime.TextMeasure = new FontMeasure(glyphs);
        _layout = new TextLayout(glyphs);
        WindowActionsStack.ClearAll();
        var library = ContentFiles.Open(ContentHalf.Both);
        var templates = new PrefabsProvider(new DirectResourceProvider(library, Runtime));
        LocalizationWrapper.Localization = new Localization(
            library.Load<LocalizationSettings>(LocalizationSettings.FileName),
            new TextTable(library.Load<TextAsset>(TextTable.FileName).Text),
            PrefsDataProvider.InMemory().CommonData, language);
        UiRoot = library.Load<SceneObject>("uiroot.prefab").Instantiate();
        Stage = new SampleStage(ContentCommand.Types.Assemblies, templates, this, new GameContent(library));
    }

    public Runtime Runtime { get; } = new();

    public SampleStage Stage { get; }

    public IEnumerable<string> Errors => _log.Errors;

    public SceneObject UiRoot { get; }

    public Camera? UiCamera => null;

    public ITouchIndication? TouchIndicationWidget => null;

    public float ScaleFactor => 1;

    /// <summary>Whether its rectangle has room for all of the text, as small as it may get.</summary>
    public bool Fits(Text text)
    {
        var margins = text.Margins;
        var room = text.Rect!.Size - new Vector2(margins.X + margins.Z, margins.Y + margins.W);
        _layout.Build(text, room.X, room.Y);
        return _layout.Size.X <= room.X + 1 && _layout.Size.Y <= room.Y + (text.FontSize * Spare);
    }

    public void Wait(double seconds)
    {
        for (; seconds > 0.001; seconds -= 0.05) Runtime.Step(0.05);
    }

    public void Dispose()
    {
        LocalizationWrapper.Localization = null;
        Runtime.Dispose();
        _log.Dispose();
    }
}
