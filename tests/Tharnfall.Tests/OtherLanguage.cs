using Client.Texts;
using Engine;

namespace Tharnfall.Tests;

/// <summary>What becomes of a screen whose player chooses another language, before anything fills it again.</summary>
internal static class OtherLanguage
{
    /// <summary>Goes to another language and back.</summary>
    /// <returns>What has no words there, or reads differently now.</returns>
    public static IEnumerable<string> FindSpoilt(SceneObject screens)
    {
        var (texts, language) = (screens.GetComponentsInChildren<Text>(), LocalizationWrapper.CurrentLanguage);
        var before = texts.ConvertAll(static text => text.Value);
        LocalizationWrapper.SetLanguage(language == "English" ? "German" : "English");
        var there = texts.ConvertAll(static text => text.Value);
        LocalizationWrapper.SetLanguage(language);
        for (var index = 0; index < texts.Count; index++)
        {
            if (there[index].Contains("KEY NOT FOUND") || texts[index].Value != before[index])
                yield return $"\"{before[index]}\" in {texts[index].Transform.Parent?.Name}: \"{there[index]}\", \"{texts[index].Value}\"";
        }
    }
}
