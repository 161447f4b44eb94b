using System.Reflection;
using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Domain.Model.Description;

/// <summary>
/// What the constructor of a catalog model is reading: its attributes find their blueprint here and leave their errors here. There is
/// one for each construction; constructions can be nested, and threads do not see each other's.
/// </summary>
internal sealed class BlueprintParseContext(ICatalog? catalog, Type modelType, Option<ItemBlueprint> baseBlueprint)
{
    private static readonly CustomErrorLocation CatalogError = new("catalog");

    [ThreadStatic]
    private static BlueprintParseContext? _current;

    private readonly List<ValidationError> _errors = [];

    public static BlueprintParseContext Current => _current ?? throw new InvalidOperationException("No blueprint is being parsed.");

    /// <summary>Null for a model that was made of its blueprint alone; then no function of it looks at the catalog.</summary>
    public ICatalog Catalog { get; } = catalog!;

    /// <summary>Set when a model is made of one blueprint.</summary>
    public ItemBlueprint? Blueprint { get; init; }

    /// <summary>The number of the progression's level, from 1; 0 outside a progression.</summary>
    public int Level { get; init; }

    /// <summary>Set when a model is made of a progression's level.</summary>
    public ItemBlueprint? LevelBlueprint { get; init; }

    public Option<ItemBlueprint> BaseBlueprint { get; } = baseBlueprint;

    /// <summary>Runs a constructor. Errors that it registered count for more than the exception that they may have led to.</summary>
    public Validated<T> Run<T>(Func<T> create)
    {
        var outer = _current;
        _current = this;
        try
        {
            var model = create();
            return _errors.Count > 0 ? Validated.Fail<T>(_errors) : Validated.Success(model);
        }
        catch (Exception thrown)
        {
            var error = thrown is TargetInvocationException { InnerException: { } inner } ? inner : thrown;
            return _errors.Count > 0
                ? Validated.Fail<T>(_errors)
                : Validated.Fail<T>([AttributeErrors.Describe(error, Blueprint ?? LevelBlueprint)
                    ?? new ValidationError($"{modelType.Name}.ctor", $"{error.GetType().FullName}: {error.Message}")]);
        }
        finally
        {
            _current = outer;
        }
    }

    public void RegisterErrors(IEnumerable<ValidationError> errors) => _errors.AddRange(errors);

    /// <summary>The value of a check, or the default in its place with the errors registered, so that the constructor goes on.</summary>
    public T Accept<T>(Validated<T> validated)
    {
        if (validated.IsSuccess) return validated.Value;

        RegisterErrors(validated.Errors);
        return default!;
    }

    public ItemBlueprint RequireBlueprint() => Blueprint ?? throw Misuse(
        modelType.Name,
        $"Can't parse '{modelType.Name}' blueprint because it run in progression parsing context.",
        new CustomErrorLocation(modelType.Namespace));

    public ItemBlueprint RequireLevelBlueprint() =>
        LevelBlueprint ?? throw new NexarchException("Base blueprint selection strategy available only for progression entry.");

    public ItemBlueprint RequireBaseBlueprint()
    {
        var level = RequireLevelBlueprint();
        return BaseBlueprint.GetOrThrow(() => Misuse(
            "Base Balance Entry",
            $"Can't find '{modelType.Name}' base balance entry for level entry with id '{level.Id.Value}'",
            CatalogError));
    }

    private NexarchException Misuse(string property, string message, IErrorLocation location)
    {
        _errors.Add(new ValidationError(property, message, location));
        return new NexarchException(message);
    }
}
