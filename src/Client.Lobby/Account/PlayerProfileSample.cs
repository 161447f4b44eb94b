using Client.Content;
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
        (profile.Name.Value, profile.Level.Value, profile.Exp.Value, profile.LeagueName.Value) = ("Kestrel", 23, 0.64f, "league/hunter/name");
        string[] medals = ["best_in_team", "top_kill_streak", "top_kills", "top_damage", "top_tower_destroyer", "top_assists"];
        profile.Medals.Fill(medals.Length, (item, index) =>
        {
            var medal = new PlayerMedalProperties(item);
            (medal.Icon.Value, medal.Name.Value, medal.Count.Value) = (index % 3, "achievement." + medals[index], 40 - (index * 7));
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
