/*
 * Compiles sheets of tab-separated texts and reads the XML dictionaries that come of them. Each
 * test writes its sheets, calls Compile(), and then looks up single keys with Text() or compares
 * what was complained of. A text without a translation falls back to the English one. Complaints
 * make the compile fail, while warnings about wording come back in the same string and let it
 * succeed.
 */
#include "Project.h"

#include <pugixml.hpp>

namespace content
{
namespace
{

class TextsTest : public Project
{
protected:
    std::string Compile() { return Project::Compile({{"texts", {"texts/*.txt"}, CompileTexts}}); }

    // A language or key that is not there gives an empty string, because pugixml passes empty
    // nodes on without failing; the tests use this to see that a key is absent. The value is
    // copied into the result before the document that holds it goes.
    std::string Text(const std::string& dictionary, const std::string& language, const std::string& key) const
    {
        pugi::xml_document document;
        document.load_string(Read(dictionary).c_str());
        const auto part = document.child("Dictionaries").find_child_by_attribute("Language", language.c_str());
        return part.find_child_by_attribute("Key", key.c_str()).attribute("Value").value();
    }
};

TEST_F(TextsTest, SheetsBecomeOneDictionaryALanguage)
{
    // The sheet writes a line break as a backslash and an n, and the dictionary holds a real one.
    // The line that begins with # is no text.
    Write("texts/Default.shop.txt", "Key\tEnglish\tThai\tChineseSimplified\n# Prices\n"
                                    "Buy\tBuy {0} \"coins\"\\nnow\tซื้อเหรียญแมมมอธ {0}\t卡牌让士兵变强，现在{0}个金币\n");
    // ThaiWords.txt teaches words and adds no texts: Mammoth is not among the three counted below,
    // and its Thai word stays whole in Buy.
    Write("texts/ThaiWords.txt", "Key\tEnglish\tThai\nMammoth\tmammoth\tแมมมอธ\n");
    // Columns may come in another order, and lines may end with a carriage return. One left over
    // would show in the French Start, which falls back to the last column here.
    Write("texts/Default.main.txt", "Key\tGerman\tEnglish\r\nStart\tLos!\tStart\r\n");
    Write("texts/BuiltinDefault.txt", "Key\tEnglish\tFrench\nQuit\tQuit\tQuitter\n");
    EXPECT_EQ(Compile(), "");
    EXPECT_TRUE(m_Notes.starts_with( // a busy machine tells its seconds, too
        "Compiling texts\n3 of 3 texts are still English in up to 17 other languages: Quit, Start, Buy\n"))
        << m_Notes;

    const auto path = [](const std::string& language) {
        return "Localization/" + language + "/Dictionaries/Default.xml";
    };
    EXPECT_EQ(Text(path("German"), "German", "Start"), "Los!");
    EXPECT_EQ(Text(path("French"), "French", "Start"), "Start");
    EXPECT_EQ(Text(path("English"), "English", "Buy"), "Buy {0} \"coins\"\nnow");
    // Thai puts no spaces between words, so zero-width spaces mark where a line may break.
    EXPECT_EQ(Text(path("Thai"), "Thai", "Buy"), "ซื้อ\u200bเหรียญ\u200bแมมมอธ {0}");

    // The break comes after the measure word, which thus stays with the number that {0} stands
    // for.
    EXPECT_EQ(Text(path("ChineseSimplified"), "ChineseSimplified", "Buy"), "卡牌让\u200b士兵变强，现在{0}个\u200b金币");

    EXPECT_EQ(Text(path("English"), "English", "Quit"), "") << "the parse would end at a key that is there already";
    EXPECT_EQ(Text("Configs/DefaultDictionary.xml", "French", "Quit"), "Quitter");
    EXPECT_EQ(Text("Configs/DefaultDictionary.xml", "Turkish", "Quit"), "Quit");
}

TEST_F(TextsTest, NamesWhatDoesNotFit)
{
    Write("texts/BuiltinDefault.txt", "Key\tEnglish\nStart\tStart\n");
    Write("texts/Default.a.txt", "Key\tEnglish\tFrench\n"
                                 "Start\tStart\n"
                                 "Empty\t\tRien\n"
                                 "Level\tLevel {1}\tNiveau {0}\n"
                                 "Wide\tA\tB\tC\n"
                                 "Soldier.Miller\tMiller\n"
                                 "CivName302\tMiller\n");
    Write("texts/Default.b.txt", "Key\tEnglish\tKlingon\nOpen\tOpen\tpoS\n");
    const std::string complaints = Compile();
    EXPECT_FALSE(m_Succeeded);
    // Looked for one by one, so their order does not matter. All come from one run: compiling goes
    // on after the first mistake.
    for (const char* complaint : {
             "texts/Default.a.txt:2: the key 'Start' already stands in BuiltinDefault.txt:2\n",
             "texts/Default.a.txt:3: 'Empty' has no English text\n",
             "texts/Default.a.txt:4: the French text of 'Level' has other placeholders than the English\n",
             "texts/Default.a.txt:5: 'Wide' has more texts than there are columns\n",
             "texts/Default.a.txt:7: 'Miller' is Soldier.Miller already\n",
             "texts/Default.b.txt:1: the game speaks no 'Klingon'",
         })
        EXPECT_NE(complaints.find(complaint), complaints.npos) << complaint << "is not in\n" << complaints;
}

TEST_F(TextsTest, NamesOtherWordsForAThing)
{
    // The right words stand before ≠ and the wrong one behind it.
    Write("texts/Terms.txt", "Key\tEnglish\tFrench\tJapanese\n"
                             "Term.Age\tage, timeline\tépoque ≠ ère, ligne du temps\t時代 ≠ 年代\n");
    // Next is caught although its Ère has a capital. Last is not, since `ère` is only the end of
    // `dernière` there. Manner has both wrong words, but the `age` in `Manage` is no word of its
    // own, so the term does not apply.
    Write("texts/Default.a.txt", "Key\tEnglish\tFrench\tJapanese\n"
                                 "Next\tThe next age\tÈre suivante\t次の年代へ\n"
                                 "Last\tThe last timeline\tLa dernière époque\t最後の時代\n"
                                 "Manner\tManage it\tL’ère du temps\t年代\n");
    EXPECT_EQ(Compile(),
              "texts/Default.a.txt:2: warning: the French text of 'Next' says 'ère'; elsewhere this is 'époque'\n"
              "texts/Default.a.txt:2: warning: the Japanese text of 'Next' says '年代'; elsewhere this is '時代'\n");
    EXPECT_TRUE(m_Succeeded);
    EXPECT_EQ(Text("Localization/English/Dictionaries/Default.xml", "English", "Term.Age"), "") << "no player reads it";
}

TEST_F(TextsTest, NoLineEndsBeforeAMark)
{
    // The spaces inside the quotation marks and before the dash and the question mark become
    // no-break spaces. The one behind the dash stays as it is, for a line may end there.
    Write("texts/Default.txt", "Key\tEnglish\tFrench\nOpen\tOpen \"it\"?\tOuvrir « ça » — vite ?\n");
    EXPECT_EQ(Compile(), "");
    EXPECT_EQ(Text("Localization/French/Dictionaries/Default.xml", "French", "Open"),
              "Ouvrir «\u00a0ça\u00a0»\u00a0— vite\u00a0?");
}

} // namespace
} // namespace content
