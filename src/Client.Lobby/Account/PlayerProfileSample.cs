using Client.Samples;
using Client.View;
using ReactiveBindings;

namespace Client.Lobby;

/// <summary>A player of some standing.</summary>
public sealed class PlayerProfileSample : ScreenSample
{
    public override void Show(SampleStage stage)
    {
        var view = stage.MakeView("playerprofile.prefab");
        var profile = new PlayerProfileProperties(view.ViewModel!);
        (profile.Name.Value, profile.Level.Value, profile.Exp.Value, profile.LeagueName.Value) = ("Kestrel", 23, 0.64f,
            "league/hunter/name");
        profile.LeagueNumber.Value = 3;
        int[] record = [8420, 312, 97, 12480, 388];
        profile.Stats.Fill(record.Length, (item, index) => new PlayerStatProperties(item).Value.Value = record[index]);
        string[] medals =
        [
            "best_in_team", "top_kill_streak", "top_kills", "top_damage", "top_tower_destroyer", "top_tower_damage", "top_assists",
            "top_towers_captured", "least_death", "top_tokens",
        ];
        profile.Medals.Fill(medals.Length, (item, index) =>
        {
            var medal = new PlayerMedalProperties(item);
            (medal.Icon.Value, medal.Name.Value, medal.Count.Value) = (index % 3, "achievement." + medals[index], 80 - (index * 7));
        });
        profile.TharnSlots.Fill(2, (item, index) =>
        {
            var slot = new PlayerTharnSlotProperties(item);
            (slot.Number.Value, slot.IsEmpty.Value, slot.TharnName.Value) = (index == 0 ? "I" : "II", index > 0, "@creature.sprinter");
            (slot.TharnLevel.Value, slot.TharnPower.Value) = (12, 4210);
        });
        view.Show();
    }
}

public sealed class RenamePopupSample : ScreenSample
{
    public override void Show(SampleStage stage)
    {
        var view = stage.MakeView("renamepopup.prefab");
        var popup = new RenamePopupProperties(view.ViewModel!);
        (popup.Name.Value, popup.NameIsValid.Value) = ("Kestrel", true);
        view.Show();
    }
}

public sealed class PlayerProfileHintPopupSample : ScreenSample
{
    public override void Show(SampleStage stage) => stage.MakeView("playerprofilehintpopup.prefab").Show();
}
