using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Domain.Model.Description;

/// <summary>
/// A value of a catalog model that the game reads by a function of its own. The function gets what it has parameters for: one
/// blueprint; or base blueprint and level blueprint of a progression's level, and the level. A base that is no option must be there.
/// </summary>
public sealed class Custom<T>
{
    private readonly Func<BlueprintParseContext, Validated<T>> _parse;

    public Custom(Func<ICatalog, int, ItemBlueprint, ItemBlueprint, Validated<T>> progressionParserBothRequiredWithLevelAndValidation) =>
        _parse = context => progressionParserBothRequiredWithLevelAndValidation(
            context.Catalog, context.Level, context.RequireBaseBlueprint(), context.RequireLevelBlueprint());

    public Custom(Func<ICatalog, int, ItemBlueprint, ItemBlueprint, T> progressionParserBothRequiredWithLevel) =>
        _parse = context => Validated.Success(progressionParserBothRequiredWithLevel(
            context.Catalog, context.Level, context.RequireBaseBlueprint(), context.RequireLevelBlueprint()));

    public Custom(Func<ICatalog, int, Option<ItemBlueprint>, ItemBlueprint, Validated<T>> progressionParserWithLevelAndValidation) =>
        _parse = context => progressionParserWithLevelAndValidation(
            context.Catalog, context.Level, context.BaseBlueprint, context.RequireLevelBlueprint());

    public Custom(Func<ICatalog, int, Option<ItemBlueprint>, ItemBlueprint, T> progressionParserWithLevel) =>
        _parse = context => Validated.Success(progressionParserWithLevel(
            context.Catalog, context.Level, context.BaseBlueprint, context.RequireLevelBlueprint()));

    public Custom(Func<ICatalog, ItemBlueprint, ItemBlueprint, Validated<T>> parser) =>
        _parse = context => parser(context.Catalog, context.RequireBaseBlueprint(), context.RequireLevelBlueprint());

    public Custom(Func<ICatalog, ItemBlueprint, ItemBlueprint, T> parser) =>
        _parse = context => Validated.Success(
            parser(context.Catalog, context.RequireBaseBlueprint(), context.RequireLevelBlueprint()));

    public Custom(Func<ICatalog, Option<ItemBlueprint>, ItemBlueprint, Validated<T>> parser) =>
        _parse = context => parser(context.Catalog, context.BaseBlueprint, context.RequireLevelBlueprint());

    public Custom(Func<ICatalog, Option<ItemBlueprint>, ItemBlueprint, T> parser) =>
        _parse = context => Validated.Success(parser(context.Catalog, context.BaseBlueprint, context.RequireLevelBlueprint()));

    public Custom(Func<ICatalog, ItemBlueprint, Validated<T>> singleParserWithValidation) =>
        _parse = context => singleParserWithValidation(context.Catalog, context.RequireBlueprint());

    public Custom(Func<ICatalog, ItemBlueprint, T> singleParser) =>
        _parse = context => Validated.Success(singleParser(context.Catalog, context.RequireBlueprint()));

    /// <summary>Reads as the conversion does, for interfaces, to which C# converts nothing by itself.</summary>
    public T Value
    {
        get
        {
            var context = BlueprintParseContext.Current;
            return context.Accept(_parse(context));
        }
    }

    public static implicit operator T(Custom<T> custom) => custom.Value;
}
