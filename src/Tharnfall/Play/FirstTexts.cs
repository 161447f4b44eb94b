using Client.Texts;
using Engine;
using Session.Preferences;
using Tharn.Startup;

namespace Tharnfall.Play;

/// <summary>The words for what a player is asked before the game brings its own.</summary>
internal static class FirstTexts
{
    /// <summary>The table as it was when the program was packed. The newest one may still have to be downloaded.</summary>
    public const string FileName = "firsttexts.csv";

    /// <summary>For what comes before the game itself.</summary>
    public static void Load(ContentLibrary authored, StoredPreferences preferences) => Load(authored, new PrefsDataProvider(
        new PrefsStorage(preferences), Device.Version, authored.Load<LaunchSettings>("launchsettings.asset")).CommonData);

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
