/*
 * Converts recorded events to protobuf messages for storage and back. On the way out an envelope's
 * event picks its message through ToDtoEventVisitor; on the way in a switch over EventCase
 * rebuilds the domain event. The two directions have to be changed together, as nothing but
 * matching field use ties them. Some events are written without the time of their transaction, so
 * the caller has to supply the same time again when reading. Ids, player parts and currency
 * sources are converted by the other parts of these two partial classes.
 */
using Google.Protobuf.WellKnownTypes;
using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Serialization;

internal static partial class ToDtoConversions
{
    public static Proto.EventsBatch ToDto(this IEnumerable<EventEnvelope> events) => new() { Events = { events.Select(ToDto) } };

    /// <summary>
    /// The path and the event are messages of their own, and reading demands both. The stage
    /// crosses as its bare number, so renumbering either enumeration would change the meaning of
    /// stored events.
    /// </summary>
    public static Proto.EventEnvelope ToDto(this EventEnvelope envelope) => new()
    {
        Path = new Proto.EventPath { Value = envelope.Path.Value },
        Event = envelope.Event.Accept(ToDtoEventVisitor.Instance),
        Stage = (Proto.OperationStage)envelope.Stage,
    };

    /// <summary>
    /// Double dispatch sets exactly one case of the Proto.Event for the event's runtime type. A new
    /// Visit in the interface breaks the build here, but not in the switch that reads events, which
    /// has to get its case by hand. The visitor holds no state, so one instance serves all calls.
    /// </summary>
    private sealed class ToDtoEventVisitor : IEventVisitor<Proto.Event>
    {
        public static readonly ToDtoEventVisitor Instance = new();

        /// <summary>
        /// A value that did not exist before has no old value. GetOrElse(null) then leaves the Old
        /// field unset, which protobuf allows for message fields, and reading turns the absent
        /// field into an empty option again.
        /// </summary>
        public Proto.Event Visit(BundleValueChanged e) => new()
        {
            BundleValueChanged = new()
            {
                Path = e.Path.Value,
                Old = e.OldValue.Map(value => value.ToDto()).GetOrElse(null),
                New = e.NewValue.ToDto(),
            },
        };

        public Proto.Event Visit(BundleValueRemoved e) =>
            new() { BundleValueRemoved = new() { Path = e.Path.Value, Old = e.OldValue.ToDto() } };

        /// <summary>
        /// The time of the grant is not written. It equals the transaction time, which ToModel
        /// receives as an argument and puts back.
        /// </summary>
        public Proto.Event Visit(ItemGranted e) =>
            new() { ItemGranted = new() { ItemId = e.ItemId.ToDto(), ItemBlueprintId = e.ItemBlueprintId.ToDto() } };

        public Proto.Event Visit(ItemRemoved e) => new() { ItemRemoved = new() { ItemId = e.Id.ToDto() } };

        public Proto.Event Visit(MoneySpent e) =>
            new() { MoneySpent = new() { Currency = e.Currency.ToDto(), Amount = e.Amount, Source = e.Source.Value } };

        public Proto.Event Visit(MoneyReceived e) =>
            new() { MoneyReceived = new() { Currency = e.Currency.ToDto(), Amount = e.Amount, Source = e.Source.Value } };

        public Proto.Event Visit(ExperimentGroupResolved e) => new()
        {
            ExperimentGroupResolved = new() { ExperimentId = e.ExperimentId.ToDto(), ExperimentGroup = (Proto.ExperimentGroup)e.Group },
        };

        public Proto.Event Visit(ExperimentEnded e) => new() { ExperimentEnded = new() { ExperimentId = e.ExperimentId.ToDto() } };

        /// <summary>
        /// ExecuteAt is written because it is independent of the transaction; the time of creation
        /// is left out and restored from the transaction time. Timestamp stores an instant in UTC,
        /// so an offset other than zero in ExecuteAt is not kept, though the instant is.
        /// </summary>
        public Proto.Event Visit(TaskAdded e) => new()
        {
            TaskAdded = new()
            {
                Id = e.Id.ToDto(),
                Parameters = e.Parameters.ToDto(),
                ExecuteAt = Timestamp.FromDateTimeOffset(e.ExecuteAt),
                ExecuteInBackground = e.ExecuteInBackground,
            },
        };

        public Proto.Event Visit(TaskRemoved e) =>
            new() { TaskRemoved = new() { Id = e.Id.ToDto(), IsBackgroundTask = e.IsBackgroundTask } };

        /// <summary>
        /// An unset NewExecuteAt or NewParameters means that the update did not carry that value.
        /// Empty parameters are something else: they give a message that is present but has no
        /// content, and come back as a bundle. The id is written as a plain value here, not as the
        /// Proto.TaskId message that TaskAdded and TaskRemoved use.
        /// </summary>
        public Proto.Event Visit(TaskUpdated e) => new()
        {
            TaskUpdated = new()
            {
                TaskId = e.Id.Value,
                IsBackgroundTask = e.IsBackgroundTask,
                NewExecuteAt = e.NewExecuteAt.Map(Timestamp.FromDateTimeOffset).GetOrElse(null),
                NewParameters = e.NewParameters.Map(bundle => bundle.ToDto()).GetOrElse(null),
            },
        };

        /// <summary>
        /// The time of the grant is omitted as for ItemGranted; LootBoxOpened has no time to
        /// restore.
        /// </summary>
        public Proto.Event Visit(LootBoxGranted e) =>
            new() { LootBoxGranted = new() { InstanceId = e.InstanceId.ToDto(), LootBoxId = e.LootBoxId.ToDto() } };

        public Proto.Event Visit(LootBoxOpened e) =>
            new() { LootBoxOpened = new() { InstanceId = e.InstanceId.ToDto(), LootBoxId = e.LootBoxId.ToDto() } };

        public Proto.Event Visit(NameChanged e) => new() { NameChanged = new() { Old = e.OldValue, New = e.NewValue } };

        public Proto.Event Visit(StackableItemsReceived e) =>
            new() { StackableItemsReceived = new() { Id = e.Id.ToDto(), Amount = e.Amount } };

        public Proto.Event Visit(StackableItemsSpent e) => new() { StackableItemsSpent = new() { Id = e.Id.ToDto(), Amount = e.Amount } };

        public Proto.Event Visit(LastUsedCatalogUpdated e) =>
            new() { LastUsedCatalogUpdated = new() { Old = e.OldValue.ToDto(), New = e.NewValue.ToDto() } };

        public Proto.Event Visit(PushTokenAdded e) => new() { PushTokenAdded = new() { Id = e.TokenId.ToDto() } };

        public Proto.Event Visit(PushTokenRemoved e) => new() { PushTokenRemoved = new() { Id = e.TokenId.ToDto() } };

        /// <summary>
        /// The message calls this case LocalChanged, without the e. The reading switch uses the
        /// same spelling.
        /// </summary>
        public Proto.Event Visit(LocaleChanged e) => new() { LocalChanged = new() { NewValue = e.NewValue.Value } };

        /// <summary>
        /// This event keeps its own time instead of borrowing that of the transaction. FromDateTime
        /// throws for a DateTime whose Kind is not Utc, so the event has to be created with a UTC
        /// time.
        /// </summary>
        public Proto.Event Visit(NewLogin e) => new() { NewLogin = new() { Timestamp = Timestamp.FromDateTime(e.Timestamp) } };

        public Proto.Event Visit(MigrationProcessed e) =>
            new() { MigrationProcessed = new() { Id = e.Id.Value, ProcessedAt = Timestamp.FromDateTime(e.ProcessedAt) } };
    }
}

internal static partial class ToModelConversions
{
    /// <summary>
    /// The list is built at once, so an event that can't be converted fails the whole batch here
    /// and not later while somebody iterates. The order of the events is kept.
    /// </summary>
    public static List<EventEnvelope> ToModel(this Proto.EventsBatch dto, DateTime transactionTime) =>
        [.. dto.Events.Select(envelope => envelope.ToModel(transactionTime))];

    public static EventEnvelope ToModel(this Proto.EventEnvelope dto, DateTime transactionTime) =>
        new((OperationStage)dto.Stage, new EventPath(Required(dto.Path).Value), Required(dto.Event).ToModel(transactionTime));

    /// <summary>
    /// EventCase tells which message is set. It is None if no case was set or if the bytes hold a
    /// case that this schema does not know; both end in the exception, because skipping an event
    /// would silently lose a change. Only ItemGranted, LootBoxGranted and TaskAdded use
    /// transactionTime: with 12:00 passed in, a granted item reads as granted at 12:00, whatever
    /// the clock says now.
    /// </summary>
    public static IEvent ToModel(this Proto.Event dto, DateTime transactionTime) => dto.EventCase switch
    {
        Proto.Event.EventOneofCase.BundleValueChanged => dto.BundleValueChanged.ToModel(),
        Proto.Event.EventOneofCase.BundleValueRemoved => dto.BundleValueRemoved.ToModel(),
        Proto.Event.EventOneofCase.ItemGranted =>
            new ItemGranted(dto.ItemGranted.ItemId.ToModel(), dto.ItemGranted.ItemBlueprintId.ToModel(), transactionTime),
        Proto.Event.EventOneofCase.MoneyReceived => dto.MoneyReceived.ToModel(),
        Proto.Event.EventOneofCase.MoneySpent => dto.MoneySpent.ToModel(),
        Proto.Event.EventOneofCase.ExperimentGroupResolved => new ExperimentGroupResolved(
            dto.ExperimentGroupResolved.ExperimentId.ToModel(), (ExperimentGroup)dto.ExperimentGroupResolved.ExperimentGroup),
        Proto.Event.EventOneofCase.TaskAdded => dto.TaskAdded.ToModel(transactionTime),
        Proto.Event.EventOneofCase.TaskRemoved => new TaskRemoved(dto.TaskRemoved.Id.ToModel(), dto.TaskRemoved.IsBackgroundTask),
        Proto.Event.EventOneofCase.LootBoxGranted =>
            new LootBoxGranted(dto.LootBoxGranted.InstanceId.ToModel(), dto.LootBoxGranted.LootBoxId.ToModel(), transactionTime),
        Proto.Event.EventOneofCase.LootBoxOpened =>
            new LootBoxOpened(dto.LootBoxOpened.InstanceId.ToModel(), dto.LootBoxOpened.LootBoxId.ToModel()),
        Proto.Event.EventOneofCase.NameChanged => new NameChanged(dto.NameChanged.Old, dto.NameChanged.New),
        Proto.Event.EventOneofCase.ExperimentEnded => new ExperimentEnded(dto.ExperimentEnded.ExperimentId.ToModel()),
        Proto.Event.EventOneofCase.StackableItemsReceived =>
            new StackableItemsReceived(dto.StackableItemsReceived.Id.ToModel(), dto.StackableItemsReceived.Amount),
        Proto.Event.EventOneofCase.StackableItemsSpent =>
            new StackableItemsSpent(dto.StackableItemsSpent.Id.ToModel(), dto.StackableItemsSpent.Amount),
        Proto.Event.EventOneofCase.ItemRemoved => new ItemRemoved(dto.ItemRemoved.ItemId.ToModel()),
        Proto.Event.EventOneofCase.LastUsedCatalogUpdated =>
            new LastUsedCatalogUpdated(dto.LastUsedCatalogUpdated.Old.ToModel(), dto.LastUsedCatalogUpdated.New.ToModel()),
        Proto.Event.EventOneofCase.TaskUpdated => dto.TaskUpdated.ToModel(),
        Proto.Event.EventOneofCase.PushTokenAdded => new PushTokenAdded(dto.PushTokenAdded.Id.ToModel()),
        Proto.Event.EventOneofCase.PushTokenRemoved => new PushTokenRemoved(dto.PushTokenRemoved.Id.ToModel()),
        Proto.Event.EventOneofCase.LocalChanged => new LocaleChanged(new Locale(dto.LocalChanged.NewValue)),
        Proto.Event.EventOneofCase.NewLogin => new NewLogin(Required(dto.NewLogin.Timestamp).ToDateTime()),
        Proto.Event.EventOneofCase.MigrationProcessed => new MigrationProcessed(
            MigrationId.ValueOf(dto.MigrationProcessed.Id), Required(dto.MigrationProcessed.ProcessedAt).ToDateTime()),
        _ => throw new ArgumentException($"Unsupported event type code {dto.EventCase}", nameof(dto)),
    };

#pragma warning disable CS0612
    private static BundleValueChanged ToModel(this Proto.BundleValueChanged dto) =>
        new(dto.PathObsolete?.Value ?? dto.Path, dto.Old.AsOption().Map(value => value.ToModel()), dto.New.ToModel());

    private static BundleValueRemoved ToModel(this Proto.BundleValueRemoved dto) =>
        new(dto.PathObsolete?.Value ?? dto.Path, dto.Old.ToModel());
#pragma warning restore CS0612

    /// <summary>
    /// The constructor takes the source first, unlike the order in which ToDto fills the message.
    /// GetCurrencySource accepts numbers that have no known source, so such an event can still be
    /// read.
    /// </summary>
    private static MoneyReceived ToModel(this Proto.MoneyReceived dto) =>
        new(GetCurrencySource(dto.Source), dto.Currency.ToModel(), dto.Amount);

    private static MoneySpent ToModel(this Proto.MoneySpent dto) =>
        new(GetCurrencySource(dto.Source), dto.Currency.ToModel(), dto.Amount);

    /// <summary>
    /// The third argument is the time of creation, taken from the transaction, and the fourth the
    /// stored time of execution. Both are DateTimeOffset values, so the compiler would not notice
    /// if they were swapped.
    /// </summary>
    private static TaskAdded ToModel(this Proto.TaskAdded dto, DateTime transactionTime) => new(
        dto.Id.ToModel(),
        dto.Parameters.ToModel(),
        transactionTime.AsUtcOffset(),
        Required(dto.ExecuteAt).ToDateTimeOffset(),
        dto.ExecuteInBackground);

    /// <summary>
    /// Absent fields become empty options, which keeps "not changed" apart from a new value. The id
    /// is a plain field that can't be null, hence ValueOf without the Required that the message ids
    /// go through.
    /// </summary>
    private static TaskUpdated ToModel(this Proto.TaskUpdated dto) => new(
        TaskId.ValueOf(dto.TaskId),
        dto.IsBackgroundTask,
        dto.NewExecuteAt.AsOption().Map(time => time.ToDateTimeOffset()),
        dto.NewParameters.AsOption().Map(bundle => bundle.ToModel()));
}
