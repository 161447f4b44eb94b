using Client.Texts;
using Engine;
using Session.Preferences;

namespace Tharnfall.Play;

/// <summary>The words for what a player is asked before the game brings its own.</summary>
internal static class FirstTexts
{
    /// <param name="choices">Name his language, once he has one.</param>
    public static Localization Load(ContentLibrary authored, ICommonData choices)
    {
        var texts = new Localization(
            authored.Load<LocalizationSettings>(LocalizationSettings.FileName),
            new TextTable(authored.Load<TextAsset>(TextTable.FileName).Text), choices,
            Device.SystemLanguage);
        LocalizationWrapper.Localization = texts;
        return texts;
    }
}
