/*
 * Pins how commands look when they travel: the full name of the type and the exact JSON. The
 * theory takes its rows from Commands, and a separate test shows that bad arguments are already
 * refused by the methods that make commands. A failing row means that the other side would no
 * longer understand the message.
 */
using Nexarch.Gateways;
using Nexarch.Sandbox;
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

/// <summary>Clients and backends of different versions talk to each other by these names.</summary>
public class WireFormatTests
{
    /// <summary>
    /// A row holds a command, its type name without "Tharn.Meta.", and its JSON. An option without
    /// a value travels as null, a currency by its name, and the kinds of gift and battle pass line
    /// as numbers, so renumbering those enums changes the format.
    /// </summary>
    public static TheoryData<ICommand, string, string> Commands => new()
    {
        { Command.BuyTharn("alpha", default), "Commands.BuyTharnCommand", """{"TharnId":"alpha","SlotNumber":null,"Currency":null}""" },
        {
            Command.BuyTharn("alpha", Option.Some(2), TharnCurrency.Hard), "Commands.BuyTharnCommand",
            """{"TharnId":"alpha","SlotNumber":2,"Currency":"hard"}"""
        },
        { Command.ReceiveRegularGift(RegularGiftKind.VideoAd), "Commands.ReceiveRegularGiftCommand", """{"Kind":2}""" },
        { Command.OpenBattleChest(), "Commands.OpenBattleChestCommand", "{}" },
        {
            Command.InstallAbility(7, "ram", 2), "Commands.InstallAbilityCommand",
            """{"TharnId":7,"AbilityType":"ram","AbilityId":0,"SlotNumber":2}"""
        },
        { Command.BuyRandomShopSlot(1), "Handlers.BuyRandomShopSlotCommand", """{"SlotNumber":1}""" },
        {
            Command.Details.BuyArmorDetailAndInstall(ItemBlueprintId.ValueOf("plate"), ItemId.ValueOf(3), TharnCurrency.Soft),
            "Handlers.Details.BuyArmorDetailCommand",
            """{"DetailBlueprintId":"plate","TharnItemId":3,"Currency":"soft","InstallDetail":true}"""
        },
        { Command.GachaSpinPayed("gold", "step"), "Model.Gacha.GachaSpinPayedCommand", """{"Kind":"gold","StepId":"step"}""" },
        { Command.Battlepass.CollectReward(BattlepassLineKind.Premium), "Commands.CollectBattlepassRewardCommand",
            """{"LineKind":1,"Level":null}""" },
    };

    [Theory]
    [MemberData(nameof(Commands))]
    public void ACommandTravelsByItsNameAndMembers(ICommand command, string name, string json)
    {
        // TestGame looks up the type by this name when it sends a command, so moving a command to
        // another namespace breaks it.
        Assert.Equal($"Tharn.Meta.{name}", command.GetType().FullName);
        // Compared as text, so the order of members counts as well as their names.
        Assert.Equal(json, GatewayJson.Instance.Serialize(command));
    }

    [Fact]
    public void AWrongCommandIsRefusedBeforeItIsSent()
    {
        // A name of blanks is refused like an empty one.
        Assert.Equal("Name can't be null or empty. (Parameter 'name')", Refusal(() => Command.ChangeName(" ")));
        // One blank identifier is enough to refuse the whole list.
        Assert.Equal(
            "Completed steps contains null or blank identifiers. (Parameter 'completedSteps')",
            Refusal(() => Command.MarkTutorialStepsAsCompleted(["first", " "])));
        // Slots count from 1, so 0 is just outside the range.
        Assert.Equal("Slot number should be greater then zero. (Parameter 'slotNumber')",
            Refusal(() => Command.InstallTharnToDropTeam(0, 1)));
    }

    /// <summary>
    /// Assert.Throws wants exactly ArgumentException; a derived type such as ArgumentNullException
    /// would fail the test.
    /// </summary>
    private static string Refusal(Func<ICommand> make) => Assert.Throws<ArgumentException>(make).Message;
}
