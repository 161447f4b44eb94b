using Client.Texts;
using Engine;
using Session.Preferences;

namespace Tharnfall.Play;

/// <summary>The words for what a player is asked before the game brings its own.</summary>
internal static class FirstTexts
{
    /// <summary>The table as it was when the program was packed. The newest one may still have to be downloaded.</summary>
    public const string FileName = "firsttexts.csv";

    /// <param name="choices">Name his language, once he has one.</param>
    public static Localization Load(ContentLibrary authored, ICommonData choices)
    {
        var table = authored.Load<TextAsset>(authored.Has(FileName) ? FileName : TextTable.FileName);
        var texts = new Localization(
            authored.Load<LocalizationSettings>(LocalizationSettings.FileName), new TextTable(table.Text), choices, Device.SystemLanguage);
        LocalizationWrapper.Localization = texts;
        return texts;
    }
}
