using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Shows the terms, paragraph by paragraph, until the player agrees to them.</summary>
public sealed class GdprAgreementPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<GdprAgreementWidget>(
        prefabsProvider, uiRootProvider, "gdpr.prefab", true, null, GdprAgreementLabelTemplate), IGdprAgreementPopup
{
    private const string GdprAgreementLabelTemplate = "gdpragreementlaybel.prefab";

    private readonly UIMessage _apply = new();
    private readonly List<Text> _agreementTexts = [];

    public bool Apply => _apply.TryGet();

    /// <summary>Who does not agree closes the game.</summary>
    public bool Decline => false;

    /// <param name="val">Paragraphs with "|" between them. One that begins with "@" names a text of the game.</param>
    public void SetText(string val)
    {
        var paragraphs = val.Split('|');
        while (_agreementTexts.Count < paragraphs.Length)
            _agreementTexts.Add(GetResourceById(GdprAgreementLabelTemplate)!.Instantiate(Widget.ContentRoot).GetComponent<Text>()!);
        for (var index = 0; index < _agreementTexts.Count; index++)
        {
            _agreementTexts[index].SceneObject.Active = index < paragraphs.Length;
            if (index >= paragraphs.Length) continue;
            _agreementTexts[index].Value = paragraphs[index] is ['@', .. var key] ? LocalizationWrapper.Localize(key) : paragraphs[index];
        }
    }

    public void SetAgreementUpdatedState(bool val) =>
        Widget.Subheader.Localize(val ? LocalizationKeys.GdprUpdateSubheader : LocalizationKeys.GdprFirstTimeSubheader);

    protected override void OnWidgetInstantiate() => Widget.Apply.Clicked.AddListener(_apply.Set);
}

/// <summary>The parts of <see cref="GdprAgreementPopup"/>.</summary>
public sealed class GdprAgreementWidget : Component
{
    public Button Apply = null!;

    /// <summary>The paragraphs go below it.</summary>
    public RectTransform ContentRoot = null!;
    public Text Subheader = null!;
}
