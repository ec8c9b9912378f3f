/*
 * Runs one HTTP request on a worker thread. The constructor fills a Transfer that the request and
 * its worker share, then starts Run, which blocks there in curl and leaves status, body or error
 * behind. Those fields have no lock, so they may be read only once the worker is done.
 */
#include "runtime/net/Request.h"

#include <curl/curl.h>

namespace runtime {

static constexpr size_t kLargestAnswer = 8 << 20;
static constexpr long kSecondsToConnect = 10, kSecondsInAll = 60;

// The limit counts unpacked bytes, since curl decodes before it calls this. Curl's item size is 1,
// so `count` alone is the length.
static size_t Receive(const char* bytes, size_t, size_t count, void* body) {
    std::string& text = *static_cast<std::string*>(body);
    if (text.size() + count > kLargestAnswer) return 0;  // fewer than were given: the transfer fails
    text.append(bytes, count);
    return count;
}

Request::Request(std::string address, std::string* json) : transfer(std::make_shared<Transfer>()) {
    static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (started != CURLE_OK) throw std::runtime_error("can't use the network");
    transfer->address = std::move(address);
    if (json) transfer->json = std::move(*json);
    // The pointer itself decides: an empty JSON string still makes a POST.
    transfer->post = json;
    worker = Worker([transfer = transfer] { Run(transfer); });
}

void Request::Run(const std::shared_ptr<Transfer>& transfer) {
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    // Curl takes the value through varargs, so its type must fit the option exactly: 1L, not 1.
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
    set(CURLOPT_URL, transfer->address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_CONNECTTIMEOUT, kSecondsToConnect);
    set(CURLOPT_TIMEOUT, kSecondsInAll);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_ACCEPT_ENCODING, "");  // whatever curl can unpack
    set(CURLOPT_WRITEFUNCTION, Receive);
    set(CURLOPT_WRITEDATA, &transfer->body);

    // Asked about once a second whether to give up.
    const auto unwanted = +[](void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t) -> int {
        // At a count of 1 only the worker's own share is left. Any answer but 0 aborts the
        // transfer.
        return Worker::IsProgramEnding() ||
               static_cast<const std::shared_ptr<Transfer>*>(self)->use_count() == 1;
    };
    set(CURLOPT_XFERINFOFUNCTION, unwanted);
    set(CURLOPT_XFERINFODATA, &transfer);
    set(CURLOPT_NOPROGRESS, 0L);

    // Curl copies neither this list nor the JSON, so both must outlive the transfer.
    const std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers(
        curl_slist_append(nullptr, "Content-Type: application/json"), curl_slist_free_all);
    if (transfer->post) {
        set(CURLOPT_HTTPHEADER, headers.get());
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(transfer->json.size()));
        set(CURLOPT_POSTFIELDS, transfer->json.c_str());
    }

    char reason[CURL_ERROR_SIZE] = "";
    set(CURLOPT_ERRORBUFFER, reason);
    const CURLcode result = curl_easy_perform(curl.get());
    long status = 0;
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
    // Stays 0 if no answer came, but a transfer that broke off midway can show 200 beside its
    // error.
    transfer->status = int(status);
    if (result == CURLE_OK) return;
    transfer->error = *reason ? reason : curl_easy_strerror(result);
    transfer->body.clear();
}

}  // namespace runtime
