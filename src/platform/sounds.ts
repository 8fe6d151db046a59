import MessageReceived from "@assets/sounds/message-received.wav";
import MessageSent from "@assets/sounds/message-sent.wav";
import Tick from "@assets/sounds/tick.wav";
import { type AudioPlayer, createAudioPlayer, setAudioModeAsync } from "expo-audio";

const FILES = { tick: Tick, sent: MessageSent, received: MessageReceived };

export type SoundName = keyof typeof FILES;

// Short sounds respect the silent mode and never interrupt music.
const POLITE = {
  playsInSilentMode: false,
  interruptionMode: "mixWithOthers",
  shouldPlayInBackground: false,
} as const;

let modeIsSet: Promise<void> | undefined;
const players = new Map<SoundName, AudioPlayer>();

function playerFor(name: SoundName): AudioPlayer {
  const known = players.get(name);
  if (known) return known;
  const player = createAudioPlayer(FILES[name]);
  players.set(name, player);
  return player;
}

/** Plays a sound from its start. One that can't be played stays silent. */
export async function playSound(name: SoundName): Promise<void> {
  try {
    modeIsSet ??= setAudioModeAsync(POLITE).catch(() => undefined);
    await modeIsSet;
    const player = playerFor(name);
    await player.seekTo(0);
    player.play();
  } catch {
    // A missing sound is no reason to disturb anyone.
  }
}
