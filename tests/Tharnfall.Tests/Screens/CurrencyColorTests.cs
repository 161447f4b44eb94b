using System.Reflection;
using Client.View;
using Engine;
using Workshop;

namespace Tharnfall.Tests;

/// <summary>Players know a currency by its sign and by its colour.</summary>
public sealed class CurrencyColorTests
{
    [Fact]
    public void NoSignIsLeftWhite()
    {
        using var runtime = new Runtime();
        var library = ContentFiles.Open(ContentHalf.Both);
        var signs = library.Load<SpriteStyle>("signs.asset");
        var (shown, white) = (0, new List<string>());
        foreach (var key in library.Keys.Where(key => key.EndsWith(ContentLibrary.TemplateEnding, StringComparison.Ordinal)))
        {
            var template = library.Load<SceneObject>(key);
            var coloured = template.GetComponentsInChildren<ColorStyleComponent>(true).Select(TargetOf).ToHashSet();
            foreach (var sign in template.GetComponentsInChildren<SpriteStyleComponent>(true).Where(sign => sign.Style == signs))
            {
                shown++;
                if (!coloured.Contains(TargetOf(sign))) white.Add($"{key}: {sign.Name}");
            }
        }

        Assert.True(shown > 0);
        Assert.Empty(white);
    }

    private static object? TargetOf(Component style) =>
        style.GetType().GetField("_graphic", BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(style) ?? style.GetComponent<Graphic>();
}
