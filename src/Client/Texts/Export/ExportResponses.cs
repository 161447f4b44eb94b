namespace Client.Texts;

/// <summary>What the translation service says to each request, with the result that was asked for.</summary>
public record ServiceResponse<T>(string? Status, string? Code, string? Message, T? Result);

public sealed record LanguagesListResult(List<ProjectLanguage> Languages);

/// <summary>How far a translation is.</summary>
public sealed record ProjectLanguage(string Name, string Code, int Translations, float Percentage, string? Updated);

public sealed record DownloadLinkResult(string Url);
