/*
 * Tries out text on a scrolling page, in three groups of cards. The first shows one player card in
 * each of four scripts, the second rich text tags, fitting and small sizes, and the third longer
 * stories in both reading directions. The direction is never worked out from the text: it travels
 * as a flag beside it, and the helpers apply it to the reading order and, separately, to the
 * alignment.
 */
#include <vector>

#include "engine/text/RichText.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"

namespace orlax {

using namespace Gallery;

namespace {

// The texts are pointers to literals, which last as long as the program. The flag rightToLeft is
// set by hand and has to agree with the script of the texts.
struct Sample {
  const char* letter;
  const char* country;
  const char* name;
  const char* news;
  const char* numbers;
  Color color;
  bool rightToLeft;
};

// The list is built on the first call and kept, so the returned reference stays valid.
const std::vector<Sample>& Samples() {
  static const std::vector<Sample> samples{
      {"H", "Sweden", "Holmqvist", "Wins in three sets", "First serve 68 % · Aces 12", Paint::SetPoint, false},
      {"Д", "България", "Драганова", "Победа в три сета", "Сервис 68 % · Асове 12", Paint::Live, false},
      {"و", "المغرب", "الورداني", "فوز في ثلاث مجموعات", "الإرسال الأول 68 % · نقاط 12", Color::Hex(0x14a37f), true},
      {"欧", "中国", "欧阳若溪", "三盘取胜", "一发成功率 68 % · ACE球 12", Paint::MatchPoint, false}};
  return samples;
}

/// The same card in the manner of each script.
void AddPlayer(SceneObject& p_cards, const Sample& p_sample) {
  SceneObject& card = AddCard(p_cards, "", 205);
  // The side on which reading starts: right for the Arabic sample, left for the other three.
  const TextAlignment start{TextRow::Middle, p_sample.rightToLeft ? TextColumn::Right : TextColumn::Left};
  SceneObject& head = Row(card, {.gap = 12});
  auto& order = *head.FindComponent<HorizontalGroup>();
  // The disc and the country are added in the same order for every script. Reversing the group
  // puts the disc at the right for Arabic, and the alignment below moves the pair to that edge.
  order.SetReversed(p_sample.rightToLeft);
  if (p_sample.rightToLeft) order.SetChildAlignment(ChildAlignment::MiddleRight);
  Picture& disc = AddPanel(head, Color::White(), 20);
  SetSize(disc, 40, 40);
  // The second colour lies 35 % of the way from the sample's colour to white.
  disc.SetGradient(Gradient(p_sample.color, Lerp(p_sample.color, Color::White(), 0.35f)), 60);
  AddCaption(disc, p_sample.letter, 19, Color::White(), Fonts::Bold);
  AddText(head, p_sample.country, 15, Paint::Soft, Fonts::SemiBold);

  Label& name = AddText(card, p_sample.name, 32, Paint::Ink, Fonts::DisplayBold);
  // With wrapping off, a long name has to shrink from 32 towards 20 to stay on its one line.
  name.SetAutoSize(20, 32);
  name.SetWrap(false);
  SetSize(name, 0, 40);
  Label& news = AddText(card, p_sample.news, 17);
  Label& numbers = AddText(card, p_sample.numbers, 12, Paint::Soft);
  // The country is left out: it is a single word whose place comes from the row.
  for (Label* label : {&name, &news, &numbers}) {
    label->SetRightToLeft(p_sample.rightToLeft);
    label->SetAlignment(start);
  }
}

void AddTags(SceneObject& p_cards) {
  SceneObject& card = AddCard(p_cards, "Fastest serve", 250);
  // One label holds both sizes: the number takes the label's 76 and the tag brings the unit down
  // to 25.
  AddText(card, "", 76, Paint::Ink, Fonts::DisplayBlack).SetRichText("214<size=25><color=#9fb0c8> km/h</color></size>");
  // Only the name is escaped, so that a character in it can't be read as a tag, while the tags
  // around it still work.
  AddText(card, "", 16)
      .SetRichText("<color=#c9f24d>Ace</color> by <b>" + RichText::Escape("Rinaldi") + "</b>, <i>second set</i>");
}

void AddFitting(SceneObject& p_cards) {
  SceneObject& card = AddCard(p_cards, "Letters that fit their box", 250);
  // Three lengths in boxes of one size. The insets of 5 above and below leave 28 of the 38 in
  // height, and the letters may take any size from 8 to 24 to fit.
  for (const char* word : {"ACE", "CHANGEOVER", "MEDICAL TIME-OUT AFTER THE GAME"}) {
    Picture& box = AddPanel(card, Paint::Raised, 10);
    SetSize(box, 0, 38);
    Label& label = AddCaption(box, word, 20, Paint::Accent, Fonts::ExtraBold);
    label.GetRectangle().Fill(14, 5, 14, 5);
    label.SetAutoSize(8, 24);
  }
  Label& cut = AddText(card, "Holmqvist and Dumontier meet van der Laan and Nakamura", 16);
  // This is a copy, so the changes take effect only when SetFormat hands it back. Without wrapping
  // the sentence stays on one line, and what doesn't fit ends in an ellipsis.
  TextFormat format = cut.Format();
  format.wrap = false;
  format.overflow = TextOverflow::Ellipsis;
  cut.SetFormat(format);
}

void AddSmallPrint(SceneObject& p_cards) {
  SceneObject& card = AddCard(p_cards, "Small print", 300);
  for (const int size : {11, 12, 14, 16, 18}) {
    SceneObject& row = Row(card, {.gap = 14});
    Label& number = AddText(row, std::to_string(size), 12, Paint::Soft);
    // A fixed width for the number makes the samples start at the same place in every row.
    SetSize(number, 18, 0);
    Label& text = AddText(row, "Winners 31 · 制胜分 31 · فوز 31", static_cast<float>(size));
    text.SetWrap(false);
  }
}

void AddStory(SceneObject& p_cards, const char* p_text, bool p_rightToLeft) {
  SceneObject& card = AddCard(p_cards, "", 300);
  Label& story = AddText(card, p_text, 18, Paint::Ink, Fonts::Regular);
  TextFormat format = story.Format();
  format.lineSpacing = 18;
  format.paragraphSpacing = 30;
  format.rightToLeft = p_rightToLeft;
  // Only the column is replaced; the alignment's row stays as the label had it.
  if (p_rightToLeft) format.alignment.column = TextColumn::Right;
  story.SetFormat(format);
}

}  // namespace

void BuildTextPage() {
  SceneObject& page = AddScrollingPage();
  SceneObject& players = AddCards(page, true);
  for (const Sample& sample : Samples()) AddPlayer(players, sample);
  SceneObject& cards = AddCards(page, true);
  AddTags(cards);
  AddFitting(cards);
  AddSmallPrint(cards);
  SceneObject& stories = AddCards(page, true);
  AddStory(stories,
           "The second set turned on one long game: eleven minutes, seven deuces, and a backhand down the line that "
           "nobody on the court had expected.\n6-4, 3-6, 7-6.",
           false);
  AddStory(stories,
           "حُسمت المجموعة الثانية في شوط واحد طويل استمر 11 دقيقة، وانتهى بضربة خلفية لم يتوقعها أحد في الملعب."
           "\nالنتيجة 6-4.",
           true);
}

}  // namespace orlax
