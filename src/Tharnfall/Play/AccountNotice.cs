using Client.Sheets;
using Client.Texts;
using Client.View;
using Engine;
using Engine.Desktop;
using VX.NativeServices;

namespace Tharnfall.Play;

/// <summary>What a player has to know before he plays: that this window keeps nothing, or that his account can't be read.</summary>
internal static class AccountNotice
{
    /// <summary>Ends when the game may begin, or with the window. A folder that is still in trouble has a guest.</summary>
    public static void Settle(Runtime runtime, PlayerFolder folder)
    {
        if (folder.Trouble == FolderTrouble.None) return;
        var authored = ContentFiles.OpenAuthored();
        PictureImport.AddTo(authored);
        FirstTexts.Load(authored, runtime.Preferences);
        var sheet = DeviceSheet.Open(authored);
        var backKey = new PhysicalBackButtonHandler();
        runtime.InputPhase += backKey.Update;
        while (folder.Trouble != FolderTrouble.None)
        {
            var answer = sheet.Ask(Write(folder));
            runtime.RunUntil(() => answer.IsCompleted);
            if (!answer.IsCompleted || answer.Result.Button != 0) runtime.Quit();
            if (folder.KeepsNothing || runtime.IsQuitting) break;
            folder.PutAccountAside();
        }

        runtime.InputPhase -= backKey.Update;
        sheet.Transform.Parent!.SceneObject.DestroyNow();
    }

    private static SheetQuestion Write(PlayerFolder folder) => new(
        LocalizationWrapper.Localize("device.account.header"),
        LocalizationWrapper.Localize("passage.account." + folder.Trouble.ToString().ToLowerInvariant(), folder.Culprit),
        LocalizationWrapper.Localize(folder.KeepsNothing ? "passage.account.play" : "passage.account.anew"),
        LocalizationWrapper.Localize("passage.close"));
}
