import { useRef } from "react";

/** Collects the results of changes that are sent one by one, for a button that confirms that all are stored. */
export function useOutcomes() {
  const outcomes = useRef(new Map<string, Promise<boolean>>());
  const failures = useRef(0);
  return {
    /** Of several changes to the same thing the last one counts, as it is sent last. */
    note: <Answer>(change: Promise<Answer>, thing: string): Promise<Answer> => {
      const outcome = change.then(
        () => true,
        () => {
          failures.current += 1;
          return false;
        },
      );
      outcomes.current.set(thing, outcome);
      return change;
    },
    /** For a change whose failure has been reported, and leaves nothing to correct. */
    forget: (thing: string) => void outcomes.current.delete(thing),
    /** Waits for all changes since the last call. False if one that counts has failed. */
    areStored: async (): Promise<boolean> => {
      const noted = [...outcomes.current.values()];
      outcomes.current.clear();
      return (await Promise.all(noted)).every(Boolean);
    },
    /** Whether there has been a change since the last call of `areStored`. */
    hasNewChanges: () => outcomes.current.size > 0,
    countFailures: () => failures.current,
  };
}
