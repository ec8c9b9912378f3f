#include "runtime/device/Device.h"

#include <gmock/gmock.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "runtime/storage/Files.h"
#include "runtime/storage/KeyValueStore.h"

using namespace runtime;

namespace {

// Sets a variable of the environment for one test.
class Variable {
public:
    Variable(const char* name, const std::string& value) : name(name) {
        const char* current = getenv(name);
        // An unset variable differs from an empty one, and the destructor has to restore either.
        // The old value is copied before setenv, which may invalidate the pointer from getenv.
        had = current;
        old = current ? current : "";
        setenv(name, value.c_str(), 1);
    }
    ~Variable() { had ? setenv(name, old.c_str(), 1) : unsetenv(name); }

private:
    const char* name;
    bool had;
    std::string old;
};

}  // namespace

TEST(Device, LinksReachTheBrowserAsOneArgumentAndOthersDont) {
    const std::string folder = testing::TempDir() + "varnholt-links-" + std::to_string(getpid());
    std::filesystem::create_directory(folder);
    const std::string opened = folder + "/opened", browser = folder + "/xdg-open";
    // The script ends each argument with a bar, so a link that was split or expanded by a shell
    // would leave different text than "link|".
    Files::Write(browser, "#!/bin/sh\nprintf '%s|' \"$@\" >>'" + opened + "'\n");
    chmod(browser.c_str(), 0755);
    const Variable path("PATH", folder + ":" + getenv("PATH"));
    Device::SetLinkOpener({});

    for (const char* link : {"https://varnholt.example/a?b=$(id)&c=d;e#f",
                             "mailto:hello@varnholt.example?subject=Lamps%20out"}) {
        EXPECT_TRUE(Device::OpenLink(link));
        // The browser runs as a process of its own, so the test polls for about five seconds until
        // the closing bar shows that the write is complete.
        for (int i = 0; i < 5000 && !Files::Read(opened).value_or("").ends_with('|'); ++i) usleep(1000);
        EXPECT_EQ(Files::Read(opened), std::string(link) + "|");
        std::filesystem::remove(opened);
    }
    for (const char* link : {"", "file:///etc/passwd", "javascript:alert(1)", "--help", "https://a b",
                             "https://a\nb", "https://`id`", "ssh://varnholt.example", "/bin/sh"})
        EXPECT_FALSE(Device::OpenLink(link)) << link;
    // The opener outlives the test; from here on links go nowhere instead of to a real browser.
    Device::SetLinkOpener([](const std::string&) {});
    std::filesystem::remove_all(folder);
}

TEST(Device, KeepsTheIdItMadeUp) {
    KeyValueStore::Remove("deviceId");
    const std::string id = Device::UniqueId();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(Device::UniqueId(), id);
    // Removing the entry is enough to get a new id, so the store alone decides and no remembered
    // copy may win over it.
    KeyValueStore::Remove("deviceId");
    EXPECT_NE(Device::UniqueId(), id);
}

TEST(Device, TellsLanguageAndRegion) {
    // These would take precedence over LANG, so whatever the machine has set is blanked first.
    const Variable list("LANGUAGE", ""), all("LC_ALL", ""), messages("LC_MESSAGES", "");
    for (const auto& [system, language, region] : std::initializer_list<std::array<const char*, 3>>{
             {"pt_BR.UTF-8", "pt_BR", "br"}, {"ja", "ja", ""}, {"", "en", ""}}) {
        const Variable variable("LANG", system);
        EXPECT_EQ(Device::Language(), language);
        EXPECT_EQ(Device::Region(), region);
    }
    const Variable first("LC_ALL", "ko_KR.UTF-8");
    EXPECT_EQ(Device::Language(), "ko_KR");
}
