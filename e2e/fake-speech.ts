declare global {
  interface Window {
    say: (words: string, isFinal?: boolean) => void;
  }
}

/** A fake speech recogniser, since Chromium has none that works here: it hears what is given to `say`. */
export const FAKE_SPEECH = `{
  let running = null;
  const end = (one) => {
    if (running !== one) return;
    running = null;
    one.dispatchEvent(new Event("end"));
  };
  window.webkitSpeechRecognition = class extends EventTarget {
    start() { running = this; }
    stop() { setTimeout(() => end(this)); }
    abort() { setTimeout(() => end(this)); }
  };
  window.say = (words, isFinal = false) => {
    const heard = Object.assign([{ transcript: words, confidence: 1 }], { isFinal });
    running?.dispatchEvent(Object.assign(new Event("result"), { resultIndex: 0, results: [heard] }));
    if (isFinal && running) end(running);
  };
}`;
