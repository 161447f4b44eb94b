using System.Numerics;
using Client.Battle;
using Client.Lobby;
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

    /// <summary>What is less to be seen than this is on its way out, and what is more hides what lies below it.</summary>
    private const float Faint = 0.15f, Covering = 0.6f;

    /// <summary>Words that stand nearer to each other, in pixels, read as one.</summary>
    private const float Gap = 2;

    private static readonly IReadOnlyDictionary<string, Action<Runtime>> Exhibits = Gallery.Exhibits.List(new Kiln(ContentFiles.Builder));

    private readonly LogRecorder _log = EngineLog.Record();
    private readonly TextLayout _layout;

    public StagedScreens(int width = 1280, int height = 720, string language = "English")
    {
        Runtime.Random = new Random(1);
        Runtime.Screen.Resize(width, height);
        var glyphs = new GlyphStore(new InterfaceAtlas());
        Runtime.TextMeasure = new FontMeasure(glyphs);
        _layout = new TextLayout(glyphs);
        WindowActionsStack.ClearAll();
        var library = ContentFiles.Open(ContentHalf.Both);
        library.Add(Example.Templates);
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

    public SceneObject UiRoot { get; private set; }

    public Camera? UiCamera => null;

    public ITouchIndication? TouchIndicationWidget => null;

    public float ScaleFactor => 1;

    /// <summary>What the gallery shows over a fight.</summary>
    public void Exhibit(string name)
    {
        var language = LocalizationWrapper.CurrentLanguage;
        UiRoot.DestroyNow();
        Runtime.Graphics.Pipeline = new GGXRenderPipelineAsset { Name = "Default" };
        Exhibits[name](Runtime);
        LocalizationWrapper.SetLanguage(language);
        UiRoot = Runtime.Scenes.FindComponent<Canvas>()!.SceneObject;
    }

    /// <summary>Whether its rectangle has room for all of the text, as small as it may get. Only a name may end early.</summary>
    public bool Fits(Text text)
    {
        var margins = text.Margins;
        var room = text.Rect!.Size - new Vector2(margins.X + margins.Z, margins.Y + margins.W);
        _layout.Build(text, room.X, room.Y);
        return _layout.Size.X <= room.X + 1 && _layout.Size.Y <= room.Y + (text.FontSize * Spare)
            && (!_layout.IsShortened || SamplePlayer.Names.Contains(text.Value));
    }

    /// <summary>All that can be read, however faint it is now.</summary>
    public IEnumerable<string> FindTexts()
    {
        var found = new List<string>();
        foreach (ref readonly var item in UiRoot.GetComponent<Canvas>()!.Items)
        {
            if (item.Graphic is Text { Characters.IsEmpty: false } text && item.Alpha * text.Alpha > 0.02f) found.Add(text.Value);
        }

        return found;
    }

    /// <summary>Words that end at the window or at a mask. Lists are scrolled, and a bar leaves the screen with its creature.</summary>
    public IEnumerable<Text> FindCut()
    {
        var found = new List<Text>();
        foreach (ref readonly var item in UiRoot.GetComponent<Canvas>()!.Items)
        {
            if (item.Graphic is not Text { Characters.IsEmpty: false } text || item.Alpha * text.Alpha < Faint) continue;
            var (letters, clip) = (FindLetters(text), item.Clip);
            var isCut = letters.X < clip.X - Gap || letters.Y < clip.Y - Gap || letters.Z > clip.Z + Gap || letters.W > clip.W + Gap;
            if (!isCut || text.Transform.WorldScale.X < 0.01f) continue;
            var parent = text.SceneObject;
            if (parent.GetComponentInParent<ScrollView>() is null && parent.GetComponentInParent<HpWidget>() is null) found.Add(text);
        }

        return found;
    }

    /// <summary>Words that touch other words, which nothing covers, or run under a button.</summary>
    public IEnumerable<(Text Below, Graphic Above)> FindOverlaps()
    {
        var (seen, found) = (new List<(Text Text, Vector4 Letters)>(), new List<(Text, Graphic)>());
        foreach (ref readonly var item in UiRoot.GetComponent<Canvas>()!.Items)
        {
            var (above, alpha) = (item.Graphic, item.Alpha * item.Graphic.Alpha * item.Graphic.Tint.A);
            var (low, high) = (new Vector2(item.Clip.X, item.Clip.Y), new Vector2(item.Clip.Z, item.Clip.W));
            var (least, most) = (new Vector4(low, low.X, low.Y), new Vector4(high, high.X, high.Y));
            if (above is Image && alpha > Covering)
            {
                var cover = Vector4.Clamp(above.Rect!.ScreenBounds, least, most);
                var button = above.SceneObject.GetComponentInParent<Button>();
                for (var index = seen.Count - 1; index >= 0; index--)
                {
                    var (below, letters) = seen[index];
                    var left = LeaveOf(letters, cover);
                    if (left.X >= left.Z)
                    {
                        seen.RemoveAt(index);
                        continue;
                    }

                    seen[index] = (below, left);
                    var isCut = left != letters && button is not null;
                    if (isCut && below.SceneObject.GetComponentInParent<Button>() != button) found.Add((below, above));
                }
            }

            if (above is not Text text || text.Characters.IsEmpty || alpha < Faint) continue;
            var shown = Vector4.Clamp(FindLetters(text), least, most);
            if (Size(shown) is not { X: > 1, Y: > 1 }) continue;
            found.AddRange(seen.Where(below => Overlap(below.Letters, shown) is { X: > 0, Y: > 2 }).Select(below => (below.Text, above)));
            seen.Add((text, shown));
        }

        return found;

        static Vector4 LeaveOf(Vector4 line, Vector4 cover) => cover.Y > line.Y || cover.W < line.W ? line
            : cover.X <= line.X ? line with { X = Math.Max(line.X, cover.Z) }
            : cover.Z >= line.Z ? line with { Z = Math.Min(line.Z, cover.X) }
            : line;

        static Vector2 Size(Vector4 area) => new(area.Z - area.X, area.W - area.Y);

        static Vector2 Overlap(Vector4 one, Vector4 other) => Vector2.Max(Vector2.Zero, new Vector2(
            Math.Min(one.Z, other.Z) - Math.Max(one.X, other.X), Math.Min(one.W, other.W) - Math.Max(one.Y, other.Y)));
    }

    /// <summary>A popup that is higher than what it says needs.</summary>
    public bool HasEmptyThird(Component popup)
    {
        var (body, rows) = (popup.Transform.Find("Body")!, new List<(float From, float To)>());
        foreach (ref readonly var item in UiRoot.GetComponent<Canvas>()!.Items)
        {
            var (graphic, at) = (item.Graphic, item.Graphic.Transform);
            while (at is not null && at.Parent != body) at = at.Parent;
            if (at is null or { Name: "Ground" } || item.Alpha * graphic.Alpha < Faint) continue;
            var bounds = graphic is Text text ? FindLetters(text) : graphic.Rect!.ScreenBounds;
            rows.Add((bounds.Y, bounds.W));
        }

        var area = ((RectTransform)body).ScreenBounds;
        var (filled, top) = (area.Y, area.W);
        var third = (top - filled) / 3;
        foreach (var (from, to) in rows.Order().Append((top, top)))
        {
            if (from - filled > third) return true;
            filled = Math.Max(filled, to);
        }

        return false;
    }

    public void Wait(double seconds)
    {
        for (; seconds > 0.001; seconds -= 0.05) Runtime.Step(0.05);
    }

    /// <summary>Where its letters are on the screen, without the free space above and below them.</summary>
    private Vector4 FindLetters(Text text)
    {
        var (rect, margins) = (text.Rect!, text.Margins);
        var (min, max) = (rect.Min + new Vector2(margins.X, margins.W), rect.Max - new Vector2(margins.Z, margins.Y));
        _layout.Build(text, max.X - min.X, max.Y - min.Y);
        var (size, free) = (_layout.Size, max - min - _layout.Size);
        var start = min + (free * new Vector2((int)text.Horizontal, 2 - (int)text.Vertical) / 2);
        var spare = new Vector2(0, _layout.Lines[0].Height * Spare);
        var (low, high) = (rect.TransformPoint(new Vector3(start + spare, 0)), rect.TransformPoint(new Vector3(start + size - spare, 0)));
        return new Vector4(low.X - (Gap / 2), low.Y, high.X + (Gap / 2), high.Y);
    }

    public void Dispose()
    {
        LocalizationWrapper.Localization = null;
        Runtime.Dispose();
        _log.Dispose();
    }
}
