using Engine;

namespace Client.Texts;

/// <summary>Ties text elements to keys.</summary>
public static class LocalizationExtensions
{
    /// <summary>Shows the text of a key, now and after a change of the language.</summary>
    public static void Localize(this Text? text, string? key, params object?[] parameters)
    {
        if (text.IsAlive()) text.Localized().SetKey(key, parameters);
    }

    /// <summary>For one of several texts, of which not all tell as much: it takes the values that it has places for.</summary>
    public static void LocalizeChosen(this Text? text, string? key, params object?[] offered)
    {
        if (text.IsAlive()) text.Localized().SetChosenKey(key, offered);
    }

    /// <summary>Forgets the key too, so that a change of the language brings nothing back.</summary>
    public static void ShowNothing(this Text text)
    {
        text.GetComponent<LocalizedText>()?.ForgetKey();
        text.Value = "";
    }

    /// <summary>What keeps the text in step with a key. The first call makes it, so widgets of the fight ask when they are made.</summary>
    public static LocalizedText Localized(this Text text) => text.GetComponent<LocalizedText>() ?? text.AddComponent<LocalizedText>();

    /// <summary>Shows what a player typed, whatever it looks like.</summary>
    public static void WriteTyped(this Text text, string? words)
    {
        text.HasTags = false;
        text.Value = words ?? "";
    }
}
