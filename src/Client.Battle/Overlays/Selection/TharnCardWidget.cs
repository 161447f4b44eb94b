using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The parts of one card of the creature choice; <see cref="TharnCardWindow"/> fills them.</summary>
public sealed class TharnCardWidget : UiAnimation
{
    private const float LiftTime = 0.12f;

    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _lift = new();

    /// <summary>On: chosen. Interactable: can be chosen.</summary>
    public Toggle Toggle = null!;
    public PrerenderImage Tharn = null!;
    public Text Power = null!;
    public new Text Name = null!;
    public Text Level = null!;
    public Text? Number;
    public BaseStyleComponent? Rank;
    public BaseStyleComponent? MaxExpColor;
    public Image Xp = null!;
    public List<BaseStyleComponent> ExpBarColors = [];
    public CanvasGroup Group = null!;
    public SceneObject FullSlot = null!;
    public SceneObject EmptySlot = null!;

    /// <summary>Why there is nobody in an empty place.</summary>
    public Text EmptyWords = null!;
    public SceneObject LockedSign = null!;
    public SceneObject FreeSign = null!;
    public Image Faction = null!;
    public BaseStyleComponent FactionLayout = null!;
    public TharnCardLivesWidget Lives = null!;
    public TharnCardTokensWidget Tokens = null!;
    public TharnCardAbilitiesWidget Abilities = null!;

    /// <summary>Free to be chosen, chosen, out of reach.</summary>
    public StateStyleComponent? Looks;

    /// <summary>What rises when the card is chosen, and how far.</summary>
    public RectTransform? Body;
    public float Rise = 16;

    /// <summary>Seconds before it opens.</summary>
    [NotAuthored]
    public float TimeOpen;

    [NotAuthored]
    public string OriginName = "";

    /// <summary>Once it is open.</summary>
    [NotAuthored]
    public float CanvasAlpha = 1;

    private int _look = -1;

    public void ShowLook(bool isSelected, bool isSelectable)
    {
        var look = !isSelectable ? 2 : isSelected ? 1 : 0;
        if (look == _look) return;
        Looks?.ApplyStyle(look);
        var height = look == 1 ? Rise : 0;
        if (Body is { } body && (look == 1 || _look == 1)) Restart(_lift).Unscaled().Y(body, height, LiftTime).Ease(EaseKind.OutQuad);
        _look = look;
    }

    protected override void OnEnabled()
    {
        Group.Alpha = 0;
        Restart(_sequence).At(TimeOpen).Alpha(Group, CanvasAlpha, 0.2f).Ease(EaseKind.OutBack);
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        Transform.LocalScale = Vector3.One;
    }
}
