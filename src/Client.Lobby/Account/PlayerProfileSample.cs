using Client.Samples;
using ReactiveBindings;

namespace Client.Lobby;

/// <summary>A player of some standing.</summary>
public sealed class PlayerProfileSample : ScreenSample
{
    public override void Show(SampleStage stage)
    {
        var view = stage.MakeView("playerprofile.prefab");
        var profile = new PlayerProfileProperties(view.ViewModel!);
        (profile.Name.Value, profile.Level.Value, profile.Exp.Value, profile.LeagueName.Value) = (SamplePlayer.Names[0], 100, 0.64f,
            "league/hatchling/name");
        profile.LeagueNumber.Value = 3;
        int[] record = [128420, 5312, 2097, 212480, 12388];
        profile.Stats.Fill(record.Length, (item, index) => new PlayerStatProperties(item).Value.Value = record[index]);
        string[] medals =
        [
            "best_in_team", "top_kill_streak", "top_kills", "top_damage", "top_tower_destroyer", "top_tower_damage", "top_assists",
            "top_towers_captured", "least_death", "top_tokens",
        ];
        profile.Medals.Fill(medals.Length, (item, index) =>
        {
            var medal = new PlayerMedalProperties(item);
            (medal.Icon.Value, medal.Name.Value, medal.Count.Value) = (index % 3, "achievement." + medals[index], 1288 - (index * 7));
        });
        profile.TharnSlots.Fill(2, (item, index) =>
        {
            var slot = new PlayerTharnSlotProperties(item);
            (slot.Number.Value, slot.IsEmpty.Value, slot.TharnName.Value) = (index == 0 ? "I" : "II", index > 0, "@creature.clubtail");
            (slot.TharnLevel.Value, slot.TharnPower.Value) = (10, 4210);
        });
        (profile.CurrentLevelExp.Value, profile.NextLevelExp.Value, profile.MaxLevel.Value) = (209_260, 219_550, 100);
        (profile.LeagueRating.Value, profile.RegTime.Value, profile.SystemId.Value) =
            (9999, "12/28/2026", "0f8b4c3e7d2a4b6f9c1e5a8d7b3c2f10");
        view.Show();
    }
}

public sealed class RenamePopupSample : ScreenSample
{
    public override void Show(SampleStage stage)
    {
        var view = stage.MakeView("renamepopup.prefab");
        var popup = new RenamePopupProperties(view.ViewModel!);
        (popup.Name.Value, popup.NameIsValid.Value) = (SamplePlayer.Names[0], true);
        view.Show();
    }
}

public sealed class PlayerProfileHintPopupSample : ScreenSample
{
    public override void Show(SampleStage stage) => stage.MakeView("playerprofilehintpopup.prefab").Show();
}
