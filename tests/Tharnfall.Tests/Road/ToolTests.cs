using System.Numerics;
using Client.Battle;
using Engine;

namespace Tharnfall.Tests.Road;

/// <summary>What those who film have beside the fight.</summary>
[Collection(nameof(RoadTests))]
public sealed class ToolTests : IOutside
{
    private readonly List<(string File, int Scale)> _pictures = [];

    string IOutside.Clipboard { get; set; } = "";

    void IOutside.Open(Uri address) => throw new NotSupportedException();

    void IOutside.SaveScreenshot(string file, int scale) => _pictures.Add((file, scale));

    [Fact]
    public void WhoFilmsFliesAwayFromTheCreatureAndComesBack()
    {
        using var player = new Player(joins: false, options => options with { Films = true, Seconds = 60 });
        player.GoOnUntil(() => player.Client.IsFighting);
        player.Wait(2);
        var camera = player.Client.Camera.BattleCamera;
        var home = camera.Transform.Position;

        player.Press(Key.F8);
        player.Press(Key.RightShift, seconds: 2);
        Assert.InRange(camera.Transform.Position.Y - home.Y, 25, 45);

        player.Press(Key.F10);
        var panel = player.Client.Screens.GetComponentInChildren<VideoProdSettingsWidget>()!;
        panel.Zoom.SceneObject.GetComponentInChildren<InputField>()!.Value = "30";
        player.Wait(0.2);
        Assert.Equal(30, camera.FieldOfView);

        // Following somebody ends the flight.
        player.Click(panel.SpectatorMode);
        Assert.False(panel.FreeCamera.IsOn);
        player.Click(panel.SpectatorMode);
        player.Wait(2);
        Assert.True(Vector3.Distance(home, camera.Transform.Position) < 10);
        Assert.NotEqual(30, camera.FieldOfView);
        Assert.Equal(BattleState.Battle, player.Client.Battle);
    }

    [Fact]
    public void AFolderThatTakesNoFileCostsThePictureAndNotTheMatch()
    {
        using var player = new Player(joins: false, options => options with { Films = true, Seconds = 60 });
        Runtime.Current.Outside = this;
        player.GoOnUntil(() => player.Client.IsFighting);
        player.Press(Key.F10);
        var path = player.Client.Screens.GetComponentInChildren<VideoProdSettingsWidget>()!.Path;
        using var folder = new TemporaryFolder();
        File.WriteAllText(folder["file"], "");

        path.Value = folder["file"];
        player.Press(Key.F1);
        Assert.Empty(_pictures);

        path.Value = folder["new"];
        player.Press(Key.F1);
        var (picture, scale) = Assert.Single(_pictures);
        Assert.Equal((path.Value, 2), (Path.GetDirectoryName(picture), scale));
    }
}
