import { useEffect, useRef, useState } from "react";
import { PlainError } from "@/data/device/plain-error";
import { translateOutsideReact } from "@/i18n/locale";

interface Waiting {
  resolve: (answer: boolean) => void;
  reject: (reason: Error) => void;
}

const notAsked = () => new PlainError(translateOutsideReact("app.more.dataStorage.notAsked"));

/**
 * A question that a job asks in the middle of its work. Without its screen the job fails and says so: one that waited
 * for ever would hold up all others, and whoever has left would take it for done.
 */
export function useQuestion<Question>(isOpen: boolean) {
  const [question, setQuestion] = useState<Question | null>(null);
  const waiting = useRef<Waiting | null>(null);
  const answer = (isYes: boolean) => {
    waiting.current?.resolve(isYes);
    waiting.current = null;
    setQuestion(null);
  };
  const isThere = useRef(isOpen);
  useEffect(() => {
    isThere.current = isOpen;
    return () => {
      isThere.current = false;
      waiting.current?.reject(notAsked());
      waiting.current = null;
      setQuestion(null);
    };
  }, [isOpen]);

  const ask = async (next: Question): Promise<boolean> => {
    if (!isThere.current) throw notAsked();
    setQuestion(next);
    return new Promise((resolve, reject) => {
      waiting.current = { resolve, reject };
    });
  };
  return { question, ask, answer };
}
