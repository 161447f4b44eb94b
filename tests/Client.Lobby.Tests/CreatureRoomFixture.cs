namespace Client.Lobby.Tests;

/// <summary>The creature room, at the first slot.</summary>
internal sealed class CreatureRoomFixture() : PlaceFixture<ProfileViewState>(
    CreatureRoomContent.Create(), static args => new ProfileViewState(args, new SlotId(0, 1)))
{
    public IProfileWindow Window => Get<IProfileWindow>();

    public IActionPanelEvents<TharnViewModel> Creature => Window.TharnDescription.ActionPanel;

    public TharnViewModel Alpha => (TharnViewModel)Meta.Inventory.AllTharnInBag[0];
}
