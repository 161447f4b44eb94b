/*
 * Turns the provider's callbacks into tasks: Await hands the provider a callback that ends the
 * task, with true on success and with the response's exception on failure.
 */
using VX.Common.Responses;

namespace VX.Common.Localization;

/// <summary>Changes of language as tasks, which fail with the error.</summary>
public static class LocalizationsAsyncExtensions
{
    /// <summary>Without a default language the main one serves as both.</summary>
    public static Task<bool> Initialize(this LocalizationProvider provider, string language, string? defaultLanguage = "") =>
        Await(onResponse => provider.Initialize(language, string.IsNullOrEmpty(defaultLanguage) ? language : defaultLanguage, onResponse));

    public static Task<bool> SetLanguage(this LocalizationProvider provider, string language, bool forceReload = false) =>
        Await(onResponse => provider.SetLanguage(language, onResponse, forceReload));

    public static Task<bool> SetDefaultLanguage(this LocalizationProvider provider, string language, bool forceReload = false) =>
        Await(onResponse => provider.SetDefaultLanguage(language, onResponse, forceReload));

    private static Task<bool> Await(Action<Action<SimpleResponse>> start)
    {
        // The provider answers while holding its processing lock. Without this option, code
        // awaiting the task could run right inside SetResult, on that thread and under that lock.
        var end = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        start(response =>
        {
            if (response.Error != null) end.SetException(response.Error);
            else end.SetResult(true);
        });
        return end.Task;
    }
}
