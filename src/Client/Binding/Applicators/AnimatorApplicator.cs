using Engine;

namespace ReactiveBindings;

/// <summary>Keeps parameters of the animator on its object at the values of properties; a trigger is pulled by every change.</summary>
public sealed class AnimatorApplicator : Component, IHoldsBindings
{
    private readonly DisposableCollection _lifetime = new();

    [Authored]
    private Parameter[] _parameters = [];

    protected override void OnEnabled()
    {
        if (GetComponent<Animator>() is not { } animator) return;
        foreach (var parameter in _parameters) _lifetime.Retain(parameter.Bind(animator));
    }

    protected override void OnDisabled() => _lifetime.Release();

    public sealed class Parameter
    {
        [Authored]
        private string _name = "";

        [Authored]
        private Binding _source = new();

        /// <summary>Null where the two don't fit each other.</summary>
        public IDisposable? Bind(Animator animator)
        {
            var id = NameId.Of(_name);
            return (_source.LookupProperty(), animator.Parameters.FirstOrDefault(parameter => parameter.Id == id)?.Kind) switch
            {
                (IProperty<float> number, AnimatorParameterKind.Float) => Follow(number, value => animator.SetFloat(id, value)),
                (IProperty<int> integer, AnimatorParameterKind.Int) => Follow(integer, value => animator.SetInt(id, value)),
                (IProperty<bool> truth, AnimatorParameterKind.Bool) => Follow(truth, value => animator.SetBool(id, value)),
                ({ } source, AnimatorParameterKind.Trigger) => source.Subscribe(() => animator.SetTrigger(id)),
                _ => null,
            };
        }

        private static IDisposable? Follow<T>(IProperty<T> property, Action<T> apply)
        {
            apply(property.Value);
            return property.Subscribe(apply);
        }
    }
}
