using Client.Lobby;
using Engine;

namespace Tharnfall.Tests;

public sealed class JoinSquadTests
{
    [Fact]
    public void ACodeCanBeTypedInTwoHalves()
    {
        using var screens = new StagedScreens();
        var popup = screens.Stage.Make<IJoinSquadPopup>();
        popup.Show("", 6);
        screens.Wait(0.5);
        foreach (var letter in "mmm 047")
        {
            screens.Runtime.Input.Type(letter);
            screens.Wait(0.05);
        }

        screens.Runtime.Input.SetKey(Key.Enter, true);
        screens.Wait(0.1);
        Assert.True(popup.JointSquad.TryGet(out var code));
        Assert.Equal("mmm047", code);
    }
}
