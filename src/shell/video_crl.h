#pragma once

#include "engine/video/video_player.h"

namespace engine {
class Text;
class Image;
} // namespace engine

// Plays the game's own film over everything. The player can close it when it is over, and then whoever played it hears
// of that once. Meanwhile the close button counts the seconds; the other one switches the sound.
//
// It stands on the "LocalAD" that lies within another "LocalAD", below the object of the layouts.
class VideoCrl : public engine::Component {
public:
    // A film that can't be played has ended without having been seen: it closes at once and nobody is told. False then.
    static bool Play(engine::Callback<void()> callback);

    void OnFrame() override;

private:
    bool Begin(engine::Callback<void()> callback);
    // How much of it was seen, 0 to 1.
    float GetSpeed() const;
    float GetTime() const { return videoPlayer->Seconds() - videoPlayer->Time(); }
    void End();
    void ShowSound();
    void OnClickOff();
    void OnClickSound();

    engine::Ref<engine::VideoPlayer> videoPlayer;
    engine::Callback<void()> callBack;
    engine::Ref<engine::Object> m_pWindow; // the outer object
    engine::Ref<engine::Text> offText;
    engine::Ref<engine::Image> soundImg;
    bool isDown = true;  // nothing is playing
    bool isSound = true; // also of the next film
};
