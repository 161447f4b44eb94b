using System.Reflection;
using Client.View;
using Engine;
using Workshop;

namespace Tharnfall.Tests;

/// <summary>Players know a creature's rank by its colour, at home as in a match.</summary>
public sealed class RankColorTests
{
    private static readonly string[] Ranks = ["D", "C", "B", "A", "S"];

    [Fact]
    public void ARankHasOneColourWhereverItIsShown()
    {
        using var runtime = new Runtime();
        var library = ContentFiles.Open(ContentHalf.Both);
        var known = ColorsOf(library.Load<ColorStyle>("gradecolors.asset"));
        var shown = (
            from key in library.Keys
            where key.EndsWith(ContentLibrary.TemplateEnding, StringComparison.Ordinal)
            from component in library.Load<SceneObject>(key).GetComponentsInChildren<Component>(true)
            from field in component.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            where IsOfRanks(field.Name)
            from style in StylesOf(field.GetValue(component))
            select ($"{key}: {component.GetType().Name}.{field.Name}", ColorsOf(style))).ToList();
        Assert.NotEmpty(shown);
        Assert.All(shown, place => Assert.Equal((place.Item1, known), place));
    }

    private static bool IsOfRanks(string field) =>
        field.Contains("rank", StringComparison.OrdinalIgnoreCase) || field.Contains("grade", StringComparison.OrdinalIgnoreCase);

    private static IEnumerable<ColorStyle> StylesOf(object? value) => value switch
    {
        ColorStyleComponent { Style: { } style } => [style],
        StateStyleComponent state => state.StyleComponents.SelectMany(StylesOf),
        _ => [],
    };

    /// <summary>However faint they are.</summary>
    private static string ColorsOf(ColorStyle style) =>
        string.Join(' ', Ranks.Select(rank => style.Contains(rank) ? $"{style.Find(rank) with { A = 1 }}" : "none"));
}
