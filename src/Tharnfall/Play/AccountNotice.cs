using Client.Texts;
using Engine;
using VX.NativeServices;

namespace Tharnfall.Play;

/// <summary>What a player has to know before he plays: that this window keeps nothing, or that his account can't be read.</summary>
internal static class AccountNotice
{
    /// <summary>Ends when the game may begin, or with the window. A folder that is still in trouble has a guest.</summary>
    public static void Settle(Runtime runtime, PlayerFolder folder)
    {
        if (folder.Trouble == FolderTrouble.None) return;
        using var sheet = new FirstSheet(runtime);
        while (folder.Trouble != FolderTrouble.None)
        {
            if (sheet.Ask(Write(folder)) != 0) runtime.Quit();
            if (folder.KeepsNothing || runtime.IsQuitting) break;
            folder.PutAccountAside();
        }
    }

    private static SheetQuestion Write(PlayerFolder folder) => new(
        LocalizationWrapper.Localize("device.account.header"),
        // Where another window has the player, no file is to blame.
        LocalizationWrapper.Localize(
            "passage.account." + folder.Trouble.ToString().ToLowerInvariant(),
            folder.Trouble == FolderTrouble.Taken ? [] : [folder.Culprit]),
        LocalizationWrapper.Localize(folder.KeepsNothing ? "passage.account.play" : "passage.account.anew"),
        LocalizationWrapper.Localize("passage.close"));
}
