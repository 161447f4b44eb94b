using Client.Screens;

namespace Client.Battle.Tests;

public sealed class LeaveMatchPopupTests
{
    /// <summary>It comes up right under the button that asks for it, and whoever leaves loses his reward.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ADoubleClickLeavesNoMatch(bool isEliminated)
    {
        using var hud = new HudFixture();
        var popup = hud.Open<ILeaveMatchPopup>();
        popup.Hide();
        popup.SetData(isEliminated);
        popup.Show();
        var widget = hud.Find<UniversalPopupWidget>();
        var leave = (isEliminated ? widget.SecondButton : widget.FirstButton).Clicked;
        hud.Wait(0.3);
        leave.Invoke();
        Assert.False(popup.Leave.TryGet());

        hud.Wait(0.3);
        leave.Invoke();
        Assert.True(popup.Leave.TryGet());
    }

    /// <summary>After a frame that hung, the second click of a double click comes before anybody has read a word.</summary>
    [Fact]
    public void AFrameThatHangsIsNoTimeToRead()
    {
        using var hud = new HudFixture();
        var popup = hud.Open<ILeaveMatchPopup>();
        hud.Runtime.Step();
        popup.Hide();
        popup.Show();
        Thread.Sleep(600);
        hud.Runtime.Step();
        Assert.False(popup.IsRead);

        hud.Wait(0.6);
        Assert.True(popup.IsRead);
    }
}
