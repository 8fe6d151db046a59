import { useEffect, useState } from "react";
import { tellBlocked } from "@/frame/blocked-by-phone";
import { abortSpeech, askForSpeech, canRecognizeSpeech, startSpeech, stopSpeech } from "@/platform/speech";

const LANGUAGES: Readonly<Record<string, string>> = { en: "en-US", de: "de-DE", ar: "ar-SA" };

/** Codes with which a dictation ends without an error. */
const QUIET_ENDS = ["aborted", "no-speech"];

interface DictationOptions {
  text: string;
  onTextChange: (text: string) => void;
  locale: string;
  maxLength: number;
  disabled?: boolean;
}

export type SpeechDictation = ReturnType<typeof useSpeechDictation>;

/** Dictates into a field: the words are appended to the text that was there at the start. */
export function useSpeechDictation({
  text,
  onTextChange,
  locale,
  maxLength,
  disabled = false,
}: DictationOptions) {
  const [canListen] = useState(canRecognizeSpeech);
  const [voiceFailed, setVoiceFailed] = useState(false);
  const [dictation] = useState(createDictation);
  const [listening, setListening] = useState(false);
  useEffect(() => dictation.leave, [dictation]);

  const startListening = async () => {
    if (!canListen || disabled) return;
    const typedBefore = text.trim();
    const begin = dictation.prepare();
    const answer = await askForSpeech().catch(() => "refused" as const);
    if (!begin.isWanted()) return;
    setVoiceFailed(answer === "refused");
    if (answer === "blocked") tellBlocked("microphone");
    if (answer !== "allowed") return;
    setListening(true);
    begin.start(LANGUAGES[locale] ?? "en-US", {
      onText: (said) =>
        onTextChange([typedBefore, said.trim()].filter(Boolean).join(", ").slice(0, maxLength)),
      onFailure: (code) => {
        if (!QUIET_ENDS.includes(code)) setVoiceFailed(true);
      },
      onEnd: () => setListening(false),
    });
  };

  return {
    canListen,
    listening,
    voiceFailed,
    startListening,
    stopListening: dictation.stop,
    /** For text typed meanwhile: ends the dictation, and drops words that are still being recognised. */
    type: (typed: string) => {
      dictation.leave();
      setVoiceFailed(false);
      onTextChange(typed.slice(0, maxLength));
    },
  };
}

type Listener = Parameters<typeof startSpeech>[1];

/** The dictation of one field, starting with the request for the microphone. */
function createDictation() {
  let listener: Listener | null = null;
  let attempt = 0;
  return {
    prepare() {
      attempt += 1;
      const ownAttempt = attempt;
      return {
        isWanted: () => ownAttempt === attempt,
        start(language: string, next: Listener) {
          listener = next;
          startSpeech(language, next);
        },
      };
    },
    stop() {
      if (listener) stopSpeech(listener);
    },
    leave() {
      attempt += 1;
      if (listener) abortSpeech(listener);
      listener = null;
    },
  };
}
