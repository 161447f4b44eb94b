namespace VX.NativeServices;

public enum NativeDialogResult
{
    Positive = 0,
    Negative = 1,
    Neutral = 2,
}

/// <summary>The device's own dialogs, for what must be said before the game has any screen.</summary>
public sealed class NativeDialog(JniDispatcher device)
{
    private sealed record DialogData(NativeDialogResult DialogResult);

    /// <summary>Two buttons, each with what it stands for.</summary>
    public Task<T> ShowAsync<T>(string title, string message, (string Text, T Value) positive, (string Text, T Value) negative, bool touchCancelOutside = false) =>
        Show(title, message, [positive.Text, negative.Text, ""], touchCancelOutside, result => result == NativeDialogResult.Positive ? positive.Value : negative.Value);

    /// <summary>Three buttons.</summary>
    public Task<NativeDialogResult> ShowAsync(string title, string message, string positive, string neutral, string negative) =>
        Show(title, message, [positive, neutral, negative], false, result => result);

    /// <summary>One button: ends when it is pressed.</summary>
    public Task ShowAsync(string title, string message, string positive, bool touchCancelOutside = false) =>
        Show(title, message, [positive, "", ""], touchCancelOutside, result => result);

    private Task<T> Show<T>(string title, string message, string[] buttons, bool touchCancelOutside, Func<NativeDialogResult, T> convert)
    {
        var answer = new TaskCompletionSource<T>();
        device.Call<object>(
            "com.velmora.nativeservices.NativeDialog", "ShowDialog", title, message, buttons[0], buttons[1], buttons[2], touchCancelOutside,
            JavaCallback.FromAction<NativeResult<DialogData>>(result =>
                answer.TrySetResult(convert(result?.Result?.DialogResult ?? NativeDialogResult.Negative))));
        return answer.Task;
    }
}
