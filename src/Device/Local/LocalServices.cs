using Engine;

namespace VX.NativeServices;

/// <summary>Answers for the device's small services: dialogs, sharing, the motor, and the support desk.</summary>
public static class LocalServices
{
    /// <param name="tickets">The file of the questions to the support desk; null to forget them with the process.</param>
    public static LocalSupport AddTo(LocalBridge bridge, ISheet sheet, Runtime runtime, string? tickets, Func<string, string> texts)
    {
        var copy = CopyTo(runtime, sheet, texts);
        bridge.Add("com.velmora.nativeservices.NativeDialog",
            new JavaClass { { "ShowDialog", arguments => ShowDialog(bridge, sheet, arguments) } });
        bridge.Add("com.velmora.nativeservices.tools.ShareApi", new JavaClass
        {
            { "shareText", arguments => copy((string)arguments[0]!) },
            { "shareResource", arguments => copy($"{arguments[1]} {arguments[0]}") },
            { "shareData", arguments => copy((string)arguments[2]!) },
        });
        bridge.Add("com.velmora.nativeservices.vibrations.Vibrations", new JavaClass { { "vibrate", _ => { } }, { "cancel", _ => { } } });
        var support = new LocalSupport(bridge, sheet, tickets, texts);
        support.Add();
        return support;
    }

    /// <summary>Whoever wants to send something on finds it on the clipboard.</summary>
    internal static Action<string> CopyTo(Runtime runtime, ISheet sheet, Func<string, string> texts) =>
        text => runtime.MainThread.Post(() =>
        {
            runtime.Outside.Clipboard = text;
            _ = sheet.Ask(new SheetQuestion(texts("device.share.header"), text, texts("common.button.ok")));
        });

    private static async void ShowDialog(LocalBridge bridge, ISheet sheet, object?[] arguments)
    {
        var (fourth, fifth) = ((string)arguments[3]!, (string)arguments[4]!);
        // Without a fifth text the fourth is the button that says no.
        (string Text, NativeDialogResult Result)[] buttons =
        [
            ((string)arguments[2]!, NativeDialogResult.Positive),
            (fourth, fifth.Length > 0 ? NativeDialogResult.Neutral : NativeDialogResult.Negative),
            (fifth, NativeDialogResult.Negative),
        ];
        buttons = [.. buttons.Where(button => button.Text.Length > 0)];
        var answer = await sheet.Ask(new SheetQuestion(
            (string)arguments[0]!, (string)arguments[1]!, [.. buttons.Select(button => button.Text)]));
        bridge.Answer(arguments[6], new { Success = true, Result = new { DialogResult = buttons[answer.Button].Result } });
    }
}
