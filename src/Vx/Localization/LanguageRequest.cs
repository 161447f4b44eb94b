/*
 * Carries one change of language from the question to its answer. Complete stores the table or the
 * error and raises RequestCompleted, on which the provider looks through its queue and calls
 * Process once the requests before this one are ready. Process needs a Response, so it must come
 * after Complete.
 */
using VX.Common.Responses;

namespace VX.Common.Localization;

public partial class LocalizationProvider
{
    /// <summary>A change of language on its way: completed once its table is here, processed when its turn comes.</summary>
    public class LanguageRequest(Action<SimpleResponse> onResponse, Action<string, ILocalizationSource> changeLanguage)
    {
        public event Action? RequestCompleted;

        public Action<SimpleResponse> OnResponse => onResponse;

        public SimpleResponse? Response { get; private set; }

        public bool Completed => Response != null;

        public bool Processed { get; private set; }

        public string? Language { get; private set; }

        public ILocalizationSource? LocalizationTable { get; private set; }

        public void Complete(string? language, ILocalizationSource table)
        {
            (Language, LocalizationTable) = (language, table);
            // Set after the table, because this is what makes Completed true for other threads.
            Response = new SimpleResponse();
            OnRequestCompleted();
        }

        public void Complete(Exception error)
        {
            Response = new SimpleResponse(error);
            OnRequestCompleted();
        }

        public void Process()
        {
            Processed = true;
            // The table is installed before the answer, so the callback already finds the new
            // texts.
            if (Response!.Success) changeLanguage(Language!, LocalizationTable!);

            onResponse(Response);
        }

        protected virtual void OnRequestCompleted() => RequestCompleted?.Invoke();
    }
}
