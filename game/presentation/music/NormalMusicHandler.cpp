#include "game/presentation/music/NormalMusicHandler.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/GameplayMusicThemeConfig.h"
#include "game/presentation/music/BGMManager.h"

namespace game {

void NormalMusicHandler::LoadMusicConfig(int themeID) {
    musicThemeConfig = ContentManager::Instance()->GetGameplayMusicThemeConfig(themeID);
}

void NormalMusicHandler::PlayGameRunningBackgroundMusic() {
    Play(&GameplayMusicThemeConfig::BackgroundThemeMusicConfigID);
}

void NormalMusicHandler::PlayGameResultVictoryBackgroundMusic() {
    Play(&GameplayMusicThemeConfig::VictoryMusicThemeConfigID);
}

void NormalMusicHandler::PlayGameResultDefeatBackgroundMusic() {
    Play(&GameplayMusicThemeConfig::DefeatMusicThemeConfigID);
}

void NormalMusicHandler::StopPlayBackgroundMusic() {
    BGMManager::Instance().StopPlayingBGMusic();
}

void NormalMusicHandler::Play(int GameplayMusicThemeConfig::* music) {
    if (musicThemeConfig) BGMManager::Instance().PlayBGMusic(musicThemeConfig->*music);
}

} // namespace game
