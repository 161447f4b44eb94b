/*
 * Checks that ScreenStandIn can take the place of the window interfaces, whichever member is
 * called. The screens are found by reflection, so a new interface derived from IExtendedWindow
 * beside ICommonDialog is tested without a change here.
 */
using System.Reflection;
using Client.Screens;
using Client.View;
using Engine;

namespace Client.Tests.View;

public class ScreenStandInTests
{
    public static TheoryData<Type> Screens => new(typeof(ICommonDialog).Assembly.GetTypes()
        .Where(type => type.IsInterface && type != typeof(IExtendedWindow) && typeof(IExtendedWindow).IsAssignableFrom(type)));

    [Theory]
    [MemberData(nameof(Screens))]
    public void EveryMemberOfEveryScreenAnswers(Type screen)
    {
        using var runtime = new Runtime();
        var standIn = typeof(ScreenStandIn).GetMethod(nameof(ScreenStandIn.Create), [])!.MakeGenericMethod(screen).Invoke(null, null)!;
        // GetMethods on an interface leaves out inherited members, so the base interfaces are
        // added by hand. Accessors of properties are among the methods.
        var methods = screen.GetInterfaces().Append(screen).SelectMany(type => type.GetMethods());
        foreach (var method in methods)
        {
            var arguments = method.GetParameters()
                .Select(parameter => parameter.ParameterType.IsValueType ? Activator.CreateInstance(parameter.ParameterType) : null)
                .ToArray();
            var answer = method.Invoke(standIn, arguments);
            // Null is accepted from void methods and where the return type is not marked as
            // non-null.
            Assert.True(answer is not null || method.ReturnType == typeof(void)
                || new NullabilityInfoContext().Create(method.ReturnParameter).ReadState != NullabilityState.NotNull,
                $"{screen.Name}.{method.Name} gives null.");
        }

        Assert.True(((IWindow)standIn).IsReady);
    }

    [Fact]
    public void NobodyWaitsForAPopupThatIsNotBuilt()
    {
        using var runtime = new Runtime();
        var popup = ScreenStandIn.Create<ICommonDialog>();

        Assert.False(popup.Close.TryGet());
        popup.Show();

        // Close answers only once the popup is shown, so waiting code goes on, while Ok stays
        // silent and nothing counts as confirmed.
        Assert.True(popup.IsShown && popup.Close.TryGet());
        Assert.False(popup.Ok.TryGet());
    }
}
