/*
 * Checks that the server's plain-text list is read into rooms with their players, even when a
 * player's name contains "Game On:" or "Client 7", and that the unfinished last line gives no
 * room.
 */
namespace Client.Tools.Tests;

public sealed class DebugRoomDataTests
{
    [Fact]
    public void TheServersListForPeopleIsRead()
    {
        var rooms = DebugRoomData.ReadAll(
            "Game one:\nClient IsAuthenticated: True, Id:7, Name:Ada, Level: 3\nClient IsAuthenticated: True, Id:8, Name:Game On: Client 7, Level: 1\nGame two:\n\nGame half");

        Assert.Equal(["one", "two"], rooms.Select(room => room.Id));
        Assert.Equal(["Ada, Level: 3", "Game On: Client 7, Level: 1"], rooms[0].Players);
        Assert.Empty(rooms[1].Players);
    }
}
