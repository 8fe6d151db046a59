import { useEffect, useRef, useState } from "react";

/**
 * A question that a job asks in the middle of its work. Without its screen it counts as answered with no: a job that
 * waited for ever would hold up all others.
 */
export function useQuestion<Question>(isOpen: boolean) {
  const [question, setQuestion] = useState<Question | null>(null);
  const answers = useRef<((answer: boolean) => void) | null>(null);
  const answer = (isYes: boolean) => {
    answers.current?.(isYes);
    answers.current = null;
    setQuestion(null);
  };
  const isThere = useRef(isOpen);
  useEffect(() => {
    isThere.current = isOpen;
    return () => {
      isThere.current = false;
      answers.current?.(false);
      answers.current = null;
      setQuestion(null);
    };
  }, [isOpen]);

  const ask = async (next: Question): Promise<boolean> => {
    if (!isThere.current) return false;
    setQuestion(next);
    return new Promise((resolve) => {
      answers.current = resolve;
    });
  };
  return { question, ask, answer };
}
