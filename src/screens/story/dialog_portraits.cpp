// The speaker of a dialogue: portrait and name.
#include <algorithm>
#include <unordered_map>

#include "app/resources/texture_service.h"
#include "data/characters/partner.h"
#include "data/config/qv_config.h"
#include "data/enums/story.h"
#include "data/tables/characters.h"
#include "data/tables/config_data.h"
#include "engine/core/run.h"
#include "engine/graphics/screen.h"
#include "framework/helper/qv_helper.h"
#include "screens/story/ui_dialog.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr auto kHero = static_cast<int>(EPlayerId::瓦德);
constexpr float kLeftNameX = -555, kRightNameX = 400;
constexpr float kNarrowScreenY = 100;  // height of portraits on narrow screens
constexpr float kNameWidth = 280, kNameMargin = 90, kPaperEdgeX = 695;

// Pictures that the members of a group share.
const std::unordered_map<int, const char*> kSharedPortraits{
    {112, "鬣狗成员"}, {113, "鬣狗成员"},  {153, "鬣狗成员"}, {154, "鬣狗成员"}, {114, "混混男"},
    {116, "混混男"},   {126, "码头工人3"}, {141, "总督"},     {2011, "总督"},    {147, "羚羊男"},
    {148, "羚羊女"},   {149, "羚羊女"},    {151, "总督警卫"}, {152, "总督警卫"}, {158, "总督警卫"}};

// Returns the name of a speaker's picture. The partner's depends on her style, and on the edition of the game.
std::string PortraitOf(int speaker, EPlayerId partner) {
  const auto shared = kSharedPortraits.find(speaker);
  if (shared != kSharedPortraits.end()) return shared->second;
  if (speaker != kPartnerId) return QVHelper::GetCharacterName(speaker);
  const std::string edition = QVConfig::setupConfig->forAudit ? "过审" : "不过审";
  const bool first = partner == EPlayerId::红莲 || partner == EPlayerId::None;
  return first ? nameOf(EPlayerId::红莲) + edition : nameOf(partner);
}

// Portraits are kept: the same people speak again and again, and loading a picture takes time.
std::unordered_map<std::string, std::shared_ptr<Texture>> portraits;
const PerRun perRun(portraits);

}  // namespace

void UIDialog::SetPortrait(const DialogTable* row) {
  const auto speaker = row ? static_cast<int>(row->characterId) : 0;
  const bool partnerAside = speaker == kPartnerId && !QVHelper::IsTimeSoul(dialogTargetCharacter);
  const Ref<TextureWidget>& shown = speaker == kHero ? textureVad
                                    : partnerAside   ? textureDiru
                                                     : textureTarget;
  for (const auto& portrait : {textureTarget, textureVad, textureDiru}) portrait->object().SetActive(false);
  if (speaker == 0) return;
  const EPlayerId partner = sceneProxy->saveData->currentVodEzizId;
  const std::string path = "Texture\\立绘表情\\" + PortraitOf(speaker, partner) + ".png";
  std::shared_ptr<Texture>& portrait = portraits[path];
  if (!portrait) portrait = TextureService::Instance()->LoadTextureFullPath(path);
  if (!portrait) return;
  shown->texture = portrait;
  shown->SetNaturalSize();
  const Vec2 screen = ScreenSize();
  const bool narrow = screen.x * 9.5f < screen.y * 16;
  shown->object().SetLocalPosition({shown->object().localPosition().x, narrow ? kNarrowScreenY : 0, 0});
  // The partner's portrait is drawn for the left side.
  shown->object().SetLocalScale({speaker == kPartnerId && !partnerAside ? -1.0f : 1.0f, 1, 1});
  shown->object().SetActive(true);
}

std::string UIDialog::SetCharacterName(int characterId) {
  const std::string name = Say(sceneProxy->KnownName(characterId));
  characterName->text = QVHelper::BoldText(name);
  Object& panel = *characterName->object().parent();
  const bool left =
      characterId == kHero || (characterId == kPartnerId && dialogTargetCharacter != kPartnerId);
  Vec3 place = panel.localPosition();
  const float width = std::max(kNameWidth, characterName->Width() + kNameMargin);
  if (auto* ground = panel.Get<Widget>()) ground->SetWidth(width);
  const float most = kPaperEdgeX - width / 2;  // keeps the name within the paper
  place.x = std::clamp(left ? kLeftNameX : kRightNameX, -most, most);
  panel.SetLocalPosition(place);
  return name;
}

}  // namespace QV
