import { useRef } from "react";

/** Remembers what became of changes that are sent one by one, for a button that says that all of them are stored. */
export function useOutcomes() {
  const outcomes = useRef(new Map<string, Promise<boolean>>());
  const refusals = useRef(0);
  return {
    /** Of several changes of one thing the newest counts: it is sent after the others. */
    note: <Answer>(change: Promise<Answer>, thing: string): Promise<Answer> => {
      const outcome = change.then(
        () => true,
        () => {
          refusals.current += 1;
          return false;
        },
      );
      outcomes.current.set(thing, outcome);
      return change;
    },
    /** Waits for what is on its way. False if anything has been refused since this was asked last. */
    areStored: async (): Promise<boolean> => {
      const noted = [...outcomes.current.values()];
      outcomes.current.clear();
      return (await Promise.all(noted)).every(Boolean);
    },
    /** Whether there has been a change since `areStored` was asked last. */
    areSomeNew: () => outcomes.current.size > 0,
    countRefusals: () => refusals.current,
  };
}
