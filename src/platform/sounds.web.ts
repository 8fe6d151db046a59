import MessageReceived from "@assets/sounds/message-received.wav";
import MessageSent from "@assets/sounds/message-sent.wav";
import Tick from "@assets/sounds/tick.wav";
import { Asset } from "expo-asset";
import type { SoundName } from "./sounds";

const FILES: Record<SoundName, number> = { tick: Tick, sent: MessageSent, received: MessageReceived };
const players = new Map<SoundName, HTMLAudioElement>();

/** Plays a sound from its start. Browsers refuse until the page was clicked; it stays silent then. */
export async function playSound(name: SoundName): Promise<void> {
  try {
    const player = players.get(name) ?? new Audio(Asset.fromModule(FILES[name]).uri);
    players.set(name, player);
    player.currentTime = 0;
    await player.play();
  } catch {
    // Silence is fine.
  }
}
