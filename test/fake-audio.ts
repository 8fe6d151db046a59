// expo-audio for tests: silent players.
export const createAudioPlayer = () => ({ play() {}, seekTo: async () => undefined, remove() {}, volume: 1 });
export const setAudioModeAsync = async () => undefined;
