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

/// <summary>Every screen that has a sample, in a large, a small and a tall window.</summary>
public sealed class SampleTests : IUiRootProvider, IDisposable
{
    private static readonly IReadOnlyDictionary<string, ScreenSample> Samples = ScreenSample.Find(ContentCommand.Types.Assemblies);
    private static readonly Lazy<FontMeasure> Fonts = new();

    private readonly LogRecorder _log = EngineLog.Record();
    private readonly Runtime _runtime = new();

    public static IEnumerable<object[]> Windows =>
        from name in Samples.Keys
        from size in new[] { (1920, 1080), (640, 360), (720, 1280) }
        select new object[] { name, size.Item1, size.Item2 };

    public SceneObject UiRoot { get; private set; } = null!;

    public Camera? UiCamera => null;

    public ITouchIndication? TouchIndicationWidget => null;

    public float ScaleFactor => 1;

    public void Dispose()
    {
        LocalizationWrapper.Localization = null;
        _runtime.Dispose();
        _log.Dispose();
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void AScreenHasNoErrorsAndAllOfItCanBeReadAndPressed(string sample, int width, int height)
    {
        _runtime.Screen.Resize(width, height);
        _runtime.TextMeasure = Fonts.Value;
        var library = ContentFiles.Open(ContentHalf.Both);
        var templates = new PrefabsProvider(new DirectResourceProvider(library, _runtime));
        LocalizationWrapper.Localization = new Localization(
            library.Load<LocalizationSettings>(LocalizationSettings.FileName), new TextTable(library.Load<TextAsset>(TextTable.FileName).Text),
            PrefsDataProvider.InMemory().CommonData, "German");
        UiRoot = library.Load<SceneObject>("uiroot.prefab").Instantiate();

        Samples[sample].Show(new SampleStage(ContentCommand.Types.Assemblies, templates, this, new GameContent(library)));
        for (var frame = 0; frame < 60; frame++) _runtime.Step(0.05);

        Assert.Equal("", string.Join('\n', _log.Errors));
        var cut = UiRoot.GetComponentsInChildren<Text>().Where(IsCut).Select(text => $"cut: \"{text.Value}\" in {PathOf(text)}");
        var hidden = UiRoot.GetComponentsInChildren<Button>().Where(IsOutOfReach).Select(button => "out of reach: " + PathOf(button));
        Assert.Equal("", string.Join('\n', cut.Concat(hidden)));
    }

    private static bool IsListed(Component part) => part.SceneObject.GetComponentInParent<ScrollView>() is not null;

    private static string PathOf(Component part)
    {
        var path = part.Name;
        for (var at = part.Transform.Parent; at is not null; at = at.Parent) path = $"{at.Name}/{path}";
        return path;
    }

    private bool IsCut(Text text)
    {
        if (!text.IsActiveAndEnabled || text.Characters.IsEmpty || text.Transform.WorldScale.X < 0.01f) return false;
        var bounds = text.Rect!.ScreenBounds;
        var isOutside = bounds.X < -1 || bounds.Y < -1 || bounds.Z > _runtime.Screen.Width + 1 || bounds.W > _runtime.Screen.Height + 1;
        return !Fonts.Value.Fits(text) || (isOutside && !IsListed(text));
    }

    /// <summary>What a list has further down is reached by scrolling.</summary>
    private bool IsOutOfReach(Button button)
    {
        if (!button.IsActiveAndEnabled || !button.IsInteractable || !button.Clicked.HasListeners || IsListed(button)) return false;
        var bounds = button.Rect!.ScreenBounds;
        for (var x = 0.1f; x < 1; x += 0.2f)
        {
            for (var y = 0.1f; y < 1; y += 0.2f)
            {
                var hit = _runtime.Pointers.HitTest(new Vector2(float.Lerp(bounds.X, bounds.Z, x), float.Lerp(bounds.Y, bounds.W, y)));
                if (hit?.SceneObject.GetComponentInParent<Button>() == button) return false;
            }
        }

        return true;
    }
}
