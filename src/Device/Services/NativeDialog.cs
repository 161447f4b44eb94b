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

    /// <summary>One button: whatever closes the dialog counts.</summary>
    public void Show(string title, string message, string positive, Action? okAction, bool touchCancelOutside = false) =>
        ShowDialog(title, message, [positive, "", ""], touchCancelOutside, _ => okAction?.Invoke());

    /// <summary>Two buttons.</summary>
    public void Show(
        string title, string message, string positive, string negative, Action? positiveAction, Action? negativeAction,
        bool touchCancelOutside = false) =>
        Show(title, message, [positive, negative, ""], positiveAction, null, negativeAction, touchCancelOutside);

    /// <summary>Three buttons.</summary>
    public void Show(
        string title, string message, string positive, string neutral, string negative, Action? positiveAction, Action? neutralAction,
        Action? negativeAction, bool touchCancelOutside = false) =>
        Show(title, message, [positive, neutral, negative], positiveAction, neutralAction, negativeAction, touchCancelOutside);

    /// <summary>Two buttons, each with what it stands for.</summary>
    public Task<T> ShowAsync<T>(
        string title, string message, (string Text, T Value) positive, (string Text, T Value) negative, bool touchCancelOutside = false) =>
        Show(title, message, [positive.Text, negative.Text, ""], touchCancelOutside,
            result => result == NativeDialogResult.Positive ? positive.Value : negative.Value);

    /// <summary>Two buttons: whether it was the first.</summary>
    public Task<bool> ShowAsync(string title, string message, string positive, string negative) =>
        ShowAsync(title, message, (positive, true), (negative, false));

    /// <summary>Three buttons, each with what it stands for.</summary>
    public Task<T> ShowAsync<T>(
        string title, string message, (string Text, T Value) positive, (string Text, T Value) neutral, (string Text, T Value) negative,
        bool touchCancelOutside = false) =>
        Show(title, message, [positive.Text, neutral.Text, negative.Text], touchCancelOutside, result => result switch
        {
            NativeDialogResult.Positive => positive.Value,
            NativeDialogResult.Neutral => neutral.Value,
            _ => negative.Value,
        });

    /// <summary>Three buttons.</summary>
    public Task<NativeDialogResult> ShowAsync(string title, string message, string positive, string neutral, string negative) => ShowAsync(
        title, message, (positive, NativeDialogResult.Positive), (neutral, NativeDialogResult.Neutral),
        (negative, NativeDialogResult.Negative));

    /// <summary>One button: ends when it is pressed.</summary>
    public Task ShowAsync(string title, string message, string positive, bool touchCancelOutside = false) =>
        Show(title, message, [positive, "", ""], touchCancelOutside, result => result);

    private void Show(
        string title, string message, string[] buttons, Action? positive, Action? neutral, Action? negative, bool touchCancelOutside) =>
        ShowDialog(title, message, buttons, touchCancelOutside, result => (result switch
        {
            NativeDialogResult.Positive => positive,
            NativeDialogResult.Negative => negative,
            _ => neutral,
        })?.Invoke());

    private async Task<T> Show<T>(
        string title, string message, string[] buttons, bool touchCancelOutside, Func<NativeDialogResult, T> convert)
    {
        var answer = new TaskCompletionSource<T>();
        ShowDialog(title, message, buttons, touchCancelOutside, result => answer.TrySetResult(convert(result)));
        return await answer.Task;
    }

    private void ShowDialog(
        string title, string message, string[] buttons, bool touchCancelOutside, Action<NativeDialogResult> callback) =>
        device.Call<object>(
            "com.velmora.nativeservices.NativeDialog", "ShowDialog", title, message, buttons[0], buttons[1], buttons[2], touchCancelOutside,
            JavaCallback.FromAction<NativeResult<DialogData>>(result =>
                callback(result?.Result?.DialogResult ?? NativeDialogResult.Negative)));
}
