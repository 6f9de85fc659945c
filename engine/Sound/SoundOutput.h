#pragma once

namespace Engine {

class Mixer;

// The sound device of the run. The app opens it when the run is to be heard; without it, or where the machine
// has none, everything plays in silence and ends at the same times.
class SoundOutput {
public:
    // False when there is no device; that is told in the log and no error.
    static bool Open();
    // While the app is in the background.
    static void SetPaused(bool paused);
    // The device is gone, as when the machine's sound server is started anew. ComeBack, asked often, opens one again.
    static void NoticeLoss();
    static void ComeBack();
    // None while the output is closed.
    static Mixer* GetMixer();
};

}
