using VX.Common.Localization;
using VX.Common.Responses;

namespace Vx.Tests;

public sealed class LocalizationProviderTests : ILanguageProvider
{
    private readonly Dictionary<string, Action<ObjectResponse<ILocalizationSource>>> _loads = [];
    private readonly LocalizationProvider _texts;

    public LocalizationProviderTests() => _texts = new LocalizationProvider(this);

    void ILanguageProvider.LoadLocalization(string languageKey, Action<ObjectResponse<ILocalizationSource>> onResponse) =>
        _loads[languageKey] = onResponse;

    ISet<string> ILanguageProvider.GetSupportedLanguages() => new HashSet<string> { "de", "fr" };

    bool ILanguageProvider.IsSupportedLanguage(string languageKey) => languageKey is "de" or "fr";

    [Fact]
    public void TheLanguageThatWasAskedForLastIsShownWhateverArrivesFirst()
    {
        var order = new List<string>();
        _texts.LanguageChanged += order.Add;
        _texts.SetLanguage("de", _ => order.Add("first answered"));
        _texts.SetLanguage("fr", _ => order.Add("second answered"));
        Answer("fr", "Aller");
        Assert.Empty(order);
        Answer("de", "Los");
        Assert.Equal(["de", "first answered", "fr", "second answered"], order);
        Assert.Equal("Aller", _texts.GetLocalization("go"));
    }

    [Fact]
    public void WhatALanguageLacksComesFromTheDefaultOne()
    {
        SimpleResponse? answer = null;
        _texts.Initialize("de", "en", response => answer = response);
        Answer("en", "Go {0}", ("home", "Home"));
        _loads["de"].Call(new IOException("no line"));
        Assert.Equal("no line", answer!.Error!.Message);
        Assert.Equal("Go 5", _texts.GetFormattedLocalization("go", 5));
        Assert.Equal("Go {0}", _texts.GetFormattedLocalization("go"));

        _texts.SetLanguage("de", _ => { });
        Answer("de", "Los");
        Assert.Equal(("Los", "Home", "none"),
            (_texts.GetLocalization("go"), _texts.GetLocalization("home"), _texts.GetLocalization("none")));
    }

    private void Answer(string language, string go, params (string Key, string Text)[] others)
    {
        var table = new LocalizationTable { ["go"] = go };
        foreach (var (key, text) in others) table[key] = text;
        _loads[language].Call((ILocalizationSource)table);
    }
}
