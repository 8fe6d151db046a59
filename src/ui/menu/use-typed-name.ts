import { useEffect, useEffectEvent, useRef, useState } from "react";
import { now } from "@/platform/clock";
import { onTypedLetter } from "@/platform/keyboard/typed-letters";

/** After this pause the next letter starts a new search. */
const PAUSE_MS = 1000;

/** Type-ahead: the index of the last name found by the letters typed on a keyboard; -1 until there is one. */
export function useTypedName(names: readonly string[]): number {
  const [found, setFound] = useState(-1);
  const typed = useRef({ text: "", at: 0 });
  const search = useEffectEvent((letter: string) => {
    const isNext = now() - typed.current.at < PAUSE_MS;
    const text = (isNext ? typed.current.text : "") + letter.toLocaleLowerCase();
    // A space alone chooses the row that has the focus.
    if (text.trim() === "") return false;
    typed.current = { text, at: now() };
    const place = names.findIndex((name) => name.toLocaleLowerCase().startsWith(text));
    if (place >= 0) setFound(place);
    return true;
  });
  useEffect(() => onTypedLetter((letter) => search(letter)), []);
  return found;
}
