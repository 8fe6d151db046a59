import { useEffect, useRef, useState } from "react";
import { PlainError } from "@/data/device/plain-error";
import { translateOutsideReact } from "@/i18n/locale";

interface Waiting {
  resolve: (answer: boolean) => void;
  reject: (reason: Error) => void;
}

const notAsked = () => new PlainError(translateOutsideReact("app.more.dataStorage.notAsked"));

/**
 * A question asked by a running job. When its screen closes, the job fails with a message: if it waited forever, it
 * would block all others, and the user would think that it was done.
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
