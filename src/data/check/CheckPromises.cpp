// Nothing may speak of films, friends, accounts or a cloud where there are none, in any language.
#include "app/CommonData.h"
#include "app/Message.h"
#include "app/Outside.h"
#include "data/check/Checking.h"
#include "data/Texts.h"

namespace varnholt::Checking {

// As they begin or end, so that all their forms are found.
struct Words {
    std::string_view language;
    std::vector<std::string_view> films, friends, accounts, cloud;
};
// The search tells capitals from small letters, so many entries leave out the first letter:
// "riend" finds Friend, friend and friends. Where that would hit harmless words, both spellings or
// a longer piece stand instead. A new language needs a row here, or its texts are not looked at.
static const Words kWords[] = {
    {Config::LANGUAGE_KEY_ENGLISH,
     {"ilm", "ideo", "dvert"},
     {"riend", "nvite"},
     {"ign in", "igned in", "ign out", "ccount"},
     {"cloud"}},
    {Config::LANGUAGE_KEY_GERMAN,
     {"Film", "Video", "Werbung"},
     {"Freund"},
     {"nmelde", "bmelde", "elde dich", "Konto"},
     {"Cloud"}},
    {Config::LANGUAGE_KEY_FRENCH,
     {"film", "vidéo", "publicité"},
     {"amis", "Amis"},
     {"connecter", "onnecte-toi", "te connectes", "e compte est"},
     {"cloud"}},
    {Config::LANGUAGE_KEY_SPANISH,
     {"película", "vídeo", "anuncio"},
     {"migos"},
     {"sesión", "sta cuenta"},
     {"nube"}},
    {Config::LANGUAGE_KEY_POLISH,
     {"ilmik", "wideo", "reklam"},
     {"najomi", "najomych"},
     {"aloguj", "yloguj", "zalogujesz", "konto"},
     {"chmur"}},
    {Config::LANGUAGE_KEY_BRAZIL,
     {"filminho", "vídeo", "anúncio"},
     {"migos"},
     {"na conta", "na sua conta", "da conta", "sta conta"},
     {"nuvem"}},
    {Config::LANGUAGE_KEY_VIETNAMESE,
     {"phim", "Phim", "video", "quảng cáo"},
     {"ạn bè"},
     {"ăng nhập", "ăng xuất", "ài khoản"},
     {"đám mây"}},
    {Config::LANGUAGE_KEY_RUSSIAN,
     {"ролик", "Ролик", "видео", "реклам"},
     {"друзья", "Друзья", "друзей"},
     {"ккаунт", "Войти", "Войди", "Выйти"},
     {"облак"}},
    {Config::LANGUAGE_KEY_KOREAN, {"영상", "광고"}, {"친구"}, {"로그인", "로그아웃", "계정"}, {"클라우드"}},
    {Config::LANGUAGE_KEY_CHINESE, {"视频", "广告"}, {"朋友"}, {"登录", "账号"}, {"云端"}},
    {Config::LANGUAGE_KEY_JAPANESE,
     {"動画", "広告"},
     {"友だち"},
     {"ログイン", "ログアウト", "アカウント"},
     {"クラウド"}},
};

// Reports once for each listed piece it finds, so a text that speaks of a film and of friends is
// reported twice.
static void CheckPromise(const Words& words, const std::string& text, const std::string& place) {
    for (const auto* things : {&words.films, &words.friends, &words.accounts, &words.cloud})
        for (const std::string_view word : *things)
            if (text.find(word) != text.npos)
                Fault(place, "speaks of something that isn't there (see app/Outside.cpp): " + text);
}

void CheckPromises() {
    // Answers no to every question about the outside, which is the case this check is about. It
    // stands before the loops so that it exists while they ask for the true messages and texts.
    const class : public Surroundings {
        bool Has(Outside) const override { return false; }
    } nothing;
    const auto isPet = [](std::string_view key) { return key.starts_with("PET_"); };  // a friend all the same
    const auto& sheet = CommonData::Instance().tdLocalizationConfig.dataArray;
    for (const Words& words : kWords) {
        const std::string folder = "Parameters/Description/", language(words.language);
        // Only a message that stands for itself is searched. One that is exchanged for another is
        // skipped, and the other is searched under its own id. The pet message is left out because
        // it may call a pet a friend.
        for (const auto& row : ReadRows<Notification>(folder + "notification_" + language))
            if (TrueMessage(row.notiID) == row.notiID && row.notiID != int(Message::PetForHero))
                CheckPromise(words, row.notiContent, row.place);
        for (const auto& row : ReadRows<TutorialDes>(folder + "tutorial_" + language))
            if (TrueText(row.id) == row.id) CheckPromise(words, row.description, row.place);
        // One sheet holds all languages, a column for each. LanguageOf picks the column, and the
        // row number i serves to name the place.
        for (size_t i = 0; i < sheet.size(); ++i)
            if (TrueText(sheet[i].key) == sheet[i].key && !isPet(sheet[i].key))
                CheckPromise(words, sheet[i].*LanguageOf(words.language).text,
                             SheetRow("tdLocalizationConfig", i));
    }
}

}  // namespace varnholt::Checking
