using Engine;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>What players read of the catalog's quests.</summary>
public sealed class QuestsSettingsDb : Asset
{
    public const string FileName = "questssettings_db.asset";

    public List<QuestSetting> QuestSettings = [];

    /// <summary>Null, and an error in the log, for a quest that it does not know.</summary>
    public QuestSetting? GetQuestSetting(int id)
    {
        var setting = QuestSettings.Find(one => one.Id == id);
        if (setting is null) Log.Error($"Can't find quest setting by {id}");
        return setting;
    }

    public sealed class QuestSetting
    {
        /// <summary>The catalog's "QuestDbId".</summary>
        public int Id;

        /// <summary>Takes the number to be reached.</summary>
        [Names(Named.Text)] public string DescriptionKey = "";
    }
}
