using System.Linq.Expressions;
using Nexarch.Common;
using Nexarch.Common.Validation;

namespace Nexarch.Tests.Kernel;

public class ValidatedTests
{
    public static TheoryData<int> InputCounts => [1, 2, 3, 4, 5, 6, 7, 8, 10, 11, 12, 15, 16];

    [Theory]
    [MemberData(nameof(InputCounts))]
    public void CombiningKeepsTheOrderOfValuesAndGathersEveryError(int count)
    {
        var parameters = Enumerable.Range(1, count).Select(_ => Expression.Parameter(typeof(int))).ToArray();
        var toArray = Expression.Lambda(Expression.NewArrayInit(typeof(int), parameters), parameters).Compile();
        var from = typeof(Validated).GetMethods()
            .Single(method => method.Name == nameof(Validated.From) && method.GetGenericArguments().Length == count + 1)
            .MakeGenericMethod([.. Enumerable.Repeat(typeof(int), count), typeof(int[])]);
        Validated<int[]> From(Func<int, Validated<int>> input) =>
            (Validated<int[]>)from.Invoke(null, [.. Enumerable.Range(1, count).Select(i => (object)input(i)), toArray])!;

        Assert.Equal(Enumerable.Range(1, count), From(Validated.Success).Value);
        var mixed = From(i => i % 2 == 1 ? Validated.Fail<int>($"p{i}", "bad") : Validated.Success(i));
        Assert.Equal(
            Enumerable.Range(1, count).Where(i => i % 2 == 1).Select(i => $"p{i}"), mixed.Errors.Select(error => error.PropertyName));
    }

    [Fact]
    public void AnEqualErrorIsKeptOnceAndDistinctPlacesStayApart()
    {
        var same = Validated.Fail<int>("price", "bad");
        var there = Validated.Fail<int>("price", "bad", new CustomErrorLocation("shop"));
        var all = Validated.From(same, there, same, (a, b, c) => a + b + c);
        Assert.Equal(["(none)", "shop"], all.Errors.Select(error => error.Location.ToString()));
        Assert.Equal(
            ["Can't get success validation result, because validation is failed.", "- bad (prop=price,location=(none))",
                "- bad (prop=price,location=shop)", ""],
            Assert.Throws<ValidationException>(() => all.Value).ToString().Split(Environment.NewLine));
    }

    [Fact]
    public void AChainStopsAtTheFirstFailure()
    {
        var chain = Validated.Success(-5)
            .And(value => value > 0, "a", "first").And(value => value > 1, "b", "second").Map(value => $"{value}");
        Assert.Equal("first", Assert.Single(chain.Errors).ErrorMessage);
        Assert.Equal(3, Validated.Success(Validated.Success(3)).FlatMap(inner => inner).Value);
        Assert.Throws<UnmetConditionException>(() => Validated.Fail<int>([]));
        Assert.Equal("errorMessage", Assert.Throws<ArgumentException>(() => Validated.Fail<int>("a", " ")).ParamName);
    }

    [Fact]
    public void AResultNeverAssignedCountsAsSuccess()
    {
        Validated<string> missing = default;
        Assert.Empty(missing.Errors);
        Assert.Equal("(1)", Validated.From(missing, Validated.Success(1), (text, number) => $"{text}({number})").Value);
    }
}
