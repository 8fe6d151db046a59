import { playSound } from "@/platform/sounds";

export const chatSounds = {
  sent: () => playSound("sent"),
  received: () => playSound("received"),
};

export const uiSounds = {
  tick: () => playSound("tick"),
};
