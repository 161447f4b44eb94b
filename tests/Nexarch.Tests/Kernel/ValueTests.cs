using Nexarch.Common;
using Nexarch.Common.Model;

namespace Nexarch.Tests.Kernel;

public class ValueTests
{
    [Fact]
    public void AnEmptyOptionIsTheSameHoweverItIsMade()
    {
        Option<int>[] empties =
            [default, Option<int>.None, Option.None(), Option.None<int>(), ((int?)null).AsOption(), Option.Some(1).Filter(_ => false)];
        Assert.All(empties, option =>
        {
            Assert.True(option.Equals(Option<int>.None));
            Assert.Equal((0, "None()", false), (option.GetHashCode(), option.ToString(), option.Match(0)));
            Assert.False(option.TryGetValue(out _));
            Assert.Empty(option);
            Assert.Equal("Option is empty.", Assert.Throws<InvalidOperationException>(() => option.Value).Message);
        });
    }

    [Fact]
    public void AnOptionNeverHoldsNull()
    {
        Assert.Throws<ArgumentNullException>(() => Option.Some<string?>(null));
        Assert.Throws<ArgumentNullException>(() => Option.Some(1).Map(_ => (string?)null));
        Assert.True(((string?)null).AsOption().IsEmpty);
        Assert.Equal("Some(None())", Option.Some(Option.None<int>()).ToString());
    }

    [Fact]
    public void FlatKeepsWhatIsHeldInOrder() =>
        Assert.Equal([1, 3], new[] { Option.Some(1), Option.None(), Option.Some(3) }.Flat());

    [Fact]
    public void EitherHoldsOneSideAndRefusesNull()
    {
        Either<string, int> left = "abc";
        Either<string, int> right = 5;
        Assert.Equal(("Left(abc)", "Right(5)", "Bottom"), (left.ToString(), right.ToString(), default(Either<string, int>).ToString()));
        Assert.Equal("Either is not right.", Assert.Throws<InvalidOperationException>(() => left.RightValue).Message);
        Assert.Equal("left", Assert.Throws<ArgumentException>(() => Either<string, int>.Left(null!)).ParamName);
        Assert.Equal("value", Assert.Throws<ArgumentException>(() => { Either<string, int> bad = (string)null!; }).ParamName);
    }

    [Fact]
    public void ATryGivesBackWhatStoppedIt()
    {
        var error = new InvalidOperationException("no");
        var failed = Try.Do<int>(() => throw error);
        Assert.Same(error, failed.Error);
        Assert.Same(error, Assert.Throws<InvalidOperationException>(() => failed.Value));
        Assert.Equal(7, Try.Do(() => 7).Value);
        Assert.True(Try<int>.Fail(null).IsFail);
    }

    [Fact]
    public void AComposedLensReplacesOnePartOfANewWhole()
    {
        var profile = new Lens<(string Id, (int Level, int Age) Profile), (int Level, int Age)>(
            whole => whole.Profile, (whole, part) => whole with { Profile = part });
        var level = new Lens<(int Level, int Age), int>(part => part.Level, (part, value) => part with { Level = value });
        var both = Lens.Compose(profile, level);
        var player = ("p", (Level: 1, Age: 2));
        Assert.Equal(1, both.Get(player));
        Assert.Equal(("p", (9, 2)), both.Set(player, 9));
    }

    [Fact]
    public void IdsAreEqualByTypeAndNumber()
    {
        Assert.True(new TestId(7) == new TestId(7));
        Assert.False(new TestId(7) == new SpecialId(7));
        Assert.True(new TestId(7) != null);
        Assert.True((TestId?)null == null);
        Assert.Equal("TestId(-42)", new TestId(-42).ToString());
    }

    [Theory]
    [InlineData(5, 0)]
    [InlineData(10, 10)]
    [InlineData(25, 20)]
    [InlineData(99, 30)]
    public void FloorEntryIsTheGreatestKeyNotAbove(int key, int expected)
    {
        var steps = new SortedDictionary<int, string> { [20] = "b", [30] = "c", [10] = "a" };
        Assert.Equal(expected, steps.FloorEntry(key).Key);
    }

    [Fact]
    public void TheFirstOfTheGreatestWins()
    {
        (string Name, int Key)[] items = [("a", 5), ("b", 9), ("c", 9)];
        Assert.Equal("b", items.MaxByOrDefault(item => item.Key).Name);
        Assert.Null(Array.Empty<string>().MaxByOrDefault(item => item.Length));
    }

    private class TestId(int value) : IntId<TestId>(value);

    private sealed class SpecialId(int value) : TestId(value);
}
