using Engine;

namespace Client.Kit;

/// <summary>
/// The cards or rows of a list, made from one template as they are needed. Filled again it uses the same ones, so what fills a card
/// sets everything anew: see <see cref="ButtonExtensions.Does(Button, Action)"/>.
/// </summary>
public sealed class CardList<T>(T template, Transform parent) where T : Component
{
    private readonly List<T> _cards = [];

    /// <summary>The hidden ones too.</summary>
    public IReadOnlyList<T> All => _cards;

    /// <summary>Those that are seen, in their order.</summary>
    public IReadOnlyList<T> Shown => _cards.FindAll(static card => card.SceneObject.Active);

    /// <summary>One card for each thing, in the order of the things.</summary>
    public void Show<TThing>(IEnumerable<TThing> things, Action<T, TThing> fill)
    {
        var count = 0;
        foreach (var thing in things)
        {
            if (count == _cards.Count) _cards.Add(template.SceneObject.Instantiate(parent).GetComponent<T>()!);
            var card = _cards[count++];
            card.SceneObject.Active = true;
            fill(card, thing);
        }

        for (; count < _cards.Count; count++) _cards[count].SceneObject.Active = false;
    }
}
