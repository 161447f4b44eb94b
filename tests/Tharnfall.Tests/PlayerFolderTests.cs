using Engine;
using Nexarch.Persistence.Sql;
using Tharnfall.Play;

namespace Tharnfall.Tests;

public sealed class PlayerFolderTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();
    private readonly LogRecorder _log = EngineLog.Record();

    public void Dispose()
    {
        _log.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void OneWindowAtATimeHasThePlayer()
    {
        using (var first = PlayerFolder.Claim(_folder.Path))
        {
            Assert.Equal(FolderTrouble.None, first.Trouble);
            using var second = PlayerFolder.Claim(_folder.Path);
            // Whatever becomes of the account, it is not his.
            second.Examine();
            Assert.Equal((FolderTrouble.Taken, true), (second.Trouble, second.KeepsNothing));
        }

        using var next = PlayerFolder.Claim(_folder.Path);
        Assert.Equal(FolderTrouble.None, next.Trouble);
    }

    /// <summary>Whoever reads what the player signs in with is that player.</summary>
    [Fact]
    public void AFolderThatAnOlderVersionLeftOpenIsClosedToOthers()
    {
        if (OperatingSystem.IsWindows()) return;
        File.SetUnixFileMode(_folder.Path, (UnixFileMode)0b111_101_101);
        using var folder = PlayerFolder.Claim(_folder.Path);
        Assert.Equal((UnixFileMode)0b111_000_000, File.GetUnixFileMode(_folder.Path));
    }

    [Fact]
    public void AFolderThatTakesNothingIsNamed()
    {
        var file = _folder["file"];
        File.WriteAllText(file, "");
        using var folder = PlayerFolder.Claim(file);
        Assert.Equal((FolderTrouble.Refused, file, true), (folder.Trouble, folder.Culprit, folder.KeepsNothing));
    }

    [Theory]
    [InlineData("empty", FolderTrouble.Damaged)]
    [InlineData("shortened", FolderTrouble.Damaged)]
    [InlineData("overwritten", FolderTrouble.Damaged)]
    [InlineData("newer", FolderTrouble.TooNew)]
    public void AnAccountThatCannotBeReadMakesRoomAndIsKept(string fault, FolderTrouble trouble)
    {
        using var folder = PlayerFolder.Claim(_folder.Path);
        new SqlStorage(folder.Database).Dispose();
        folder.Examine();
        Assert.Equal(FolderTrouble.None, folder.Trouble);
        var data = File.ReadAllBytes(folder.Database);
        // SQLite keeps the schema's number here, and behind it pages of 4096 bytes.
        if (fault == "newer") data[60] = 1;
        if (fault == "overwritten") data.AsSpan(4096 * 2, 4096).Fill(7);
        if (fault == "shortened") data = data[..(data.Length / 2)];
        File.WriteAllBytes(folder.Database, fault == "empty" ? [] : data);

        folder.Examine();
        Assert.Equal((trouble, folder.Database), (folder.Trouble, folder.Culprit));
        folder.PutAccountAside();
        Assert.Equal(FolderTrouble.None, folder.Trouble);
        Assert.Equal(fault == "empty" ? 0 : data.Length, new FileInfo(folder.Database + ".unreadable").Length);
    }

    [Fact]
    public void WhatAKilledGuestHasLeftGoesWithTheNextOne()
    {
        using var living = PlayerFolder.CreatePassing();
        var dead = Directory.CreateTempSubdirectory("tharnfall-").FullName;
        File.WriteAllText(Path.Combine(dead, "player.lock"), "");
        var strange = Directory.CreateTempSubdirectory("tharnfall-").FullName;
        using (PlayerFolder.CreatePassing())
        {
            Assert.Equal((true, false, true),
                (Directory.Exists(Path.GetDirectoryName(living.Database)), Directory.Exists(dead), Directory.Exists(strange)));
        }

        Directory.Delete(strange);
    }
}
