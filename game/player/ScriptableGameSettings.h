#pragma once
#include "engine/core/Event.h"
#include "game/player/SavedDataKey.h"
#include "game/player/SavedDataWrapper.h"

namespace game {

struct GameSettingsSavedData {
    bool useSfx = true;
    bool useMusic = true;
    float sfxVolume = 1; // of 1
    float musicVolume = 1;
    int selectedLanguage = 0; // of `ScriptableSettingUIData::supportLanguages`
    REFLECT(GameSettingsSavedData, useSfx, useMusic, sfxVolume, musicVolume, selectedLanguage)

    std::string_view GetKey() const { return SavedDataKey::GAME_SETTINGS_SAVED_DATA_KEY; }
};

/// The player's sound, music and language. A change counts at once and survives a restart after `SaveData`.
class ScriptableGameSettings : public SavedDataWrapper<ScriptableGameSettings, GameSettingsSavedData> {
public:
    REFLECT(ScriptableGameSettings)

    bool UseSfx() const { return SavedData.useSfx; }
    bool UseMusic() const { return SavedData.useMusic; }
    float SfxVolume() const { return SavedData.sfxVolume; }
    float MusicVolume() const { return SavedData.musicVolume; }
    int SelectedLanguage() const { return SavedData.selectedLanguage; }

    // Nothing is told of a value that stays the same.
    void SetUseSfx(bool value) { Set(SavedData.useSfx, value, onUseSFXChanged); }
    void SetUseMusic(bool value) { Set(SavedData.useMusic, value, onUseMusicChanged); }
    void SetSfxVolume(float value) { Set(SavedData.sfxVolume, value, onSfxVolumeChanged); }
    void SetMusicVolume(float value) { Set(SavedData.musicVolume, value, onMusicVolumeChanged); }
    void SetSelectedLanguage(int value) { Set(SavedData.selectedLanguage, value, onLanguageChanged); }

    engine::Event<bool> onUseSFXChanged;
    engine::Event<bool> onUseMusicChanged;
    engine::Event<float> onSfxVolumeChanged;
    engine::Event<float> onMusicVolumeChanged;
    engine::Event<int> onLanguageChanged;

private:
    using SavedDataWrapper::SavedData; // changed through the setters, so that listeners hear of it

    void Take(GameSettingsSavedData saved) override {
        SetUseSfx(saved.useSfx);
        SetMusicVolume(saved.musicVolume);
        SetSfxVolume(saved.sfxVolume);
        SetUseMusic(saved.useMusic);
        SetSelectedLanguage(saved.selectedLanguage);
    }

    template <class V>
    static void Set(V& current, V value, const engine::Event<V>& onChanged) {
        if (current == value) return;
        current = value;
        onChanged.Post(value);
    }
};

} // namespace game
