import { ExpoSpeechRecognitionModule as recognizer } from "expo-speech-recognition";

/** Receives what is recognised, until `onEnd`. */
export interface SpeechListener {
  /** All that has been understood so far. */
  onText: (text: string) => void;
  onFailure: (code: string) => void;
  onEnd: () => void;
}

export function canRecognizeSpeech(): boolean {
  try {
    return recognizer.isRecognitionAvailable();
  } catch {
    return false;
  }
}

/** Whether the app may listen. What is "blocked" can only be allowed in the phone's settings. */
export async function askForSpeech(): Promise<"allowed" | "refused" | "blocked"> {
  const { granted, canAskAgain } = await recognizer.requestPermissionsAsync();
  if (granted) return "allowed";
  return canAskAgain ? "refused" : "blocked";
}

// The phone has one recognizer, whose events don't say for which listener they are. So it starts for the next one only
// after it has ended.
let wanted: { language: string; listener: SpeechListener } | null = null;
let running: SpeechListener | null = null;
let isHeard = false;

const heard = (): SpeechListener | null => (running === wanted?.listener ? running : null);

function begin(): void {
  if (!wanted) return;
  running = wanted.listener;
  recognizer.start({ lang: wanted.language, interimResults: true, continuous: false });
}

function hearEvents(): void {
  if (isHeard) return;
  isHeard = true;
  recognizer.addListener("result", ({ results }) => heard()?.onText(results[0]?.transcript ?? ""));
  recognizer.addListener("error", ({ error }) => heard()?.onFailure(error));
  recognizer.addListener("end", () => {
    const ended = heard();
    running = null;
    if (!ended) return begin();
    wanted = null;
    ended.onEnd();
  });
}

/** Listens to one utterance. A former listener only gets its `onEnd`. */
export function startSpeech(language: string, listener: SpeechListener): void {
  hearEvents();
  const before = wanted?.listener;
  wanted = { language, listener };
  before?.onEnd();
  if (running) recognizer.abort();
  else begin();
}

/** The last words still arrive before `onEnd`. */
export function stopSpeech(listener: SpeechListener): void {
  if (heard() === listener) recognizer.stop();
  else abortSpeech(listener);
}

/** Nothing but `onEnd` follows, at once. */
export function abortSpeech(listener: SpeechListener): void {
  if (wanted?.listener !== listener) return;
  wanted = null;
  if (running) recognizer.abort();
  listener.onEnd();
}
