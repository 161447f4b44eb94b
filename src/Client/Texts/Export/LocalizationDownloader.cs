using System.Net.Http.Json;

namespace Client.Texts;

/// <summary>Fetches texts from the service where translators work. Its failures come with the tasks.</summary>
/// <param name="service">The service's address.</param>
/// <param name="token">Opens the project to whoever has it: take it from outside, never from a file of the project.</param>
public sealed class LocalizationDownloader(Uri service, string token, string projectId) : IDisposable
{
    private readonly HttpClient _httpClient = new();

    /// <summary>By name.</summary>
    public async Task<Dictionary<string, ProjectLanguage>> RequestProjectLanguages() =>
        (await Ask<LanguagesListResult>("/v2/languages/list", ("api_token", token), ("id", projectId)))
        .Languages.ToDictionary(static language => language.Name);

    /// <summary>All texts of a language, comma-separated, as <see cref="LocalizationProcessor"/> reads them.</summary>
    public async Task<string> Download(string languageCode)
    {
        var link = await Ask<DownloadLinkResult>(
            "/v2/projects/export",
            ("api_token", token), ("action", "export"), ("id", projectId), ("language", languageCode), ("type", "csv"));
        return await _httpClient.GetStringAsync(link.Url);
    }

    public void Dispose() => _httpClient.Dispose();

    private async Task<T> Ask<T>(string path, params IEnumerable<(string Name, string Value)> fields)
    {
        using var form = new FormUrlEncodedContent(fields.Select(static field => KeyValuePair.Create(field.Name, field.Value)));
        using var response = await _httpClient.PostAsync(new Uri(service, path), form);
        var answer = await response.Content.ReadFromJsonAsync<ServiceResponse<T>>();
        return answer is { Result: { } result }
            ? result
            : throw new InvalidDataException($"The translation service answers without a result: {answer?.Message ?? answer?.Status}");
    }
}
