const PAUSE_MS = 400;

interface Store<Draft, Heir> {
  save(draft: Draft, heir?: Heir): Promise<unknown>;
  clear(): Promise<unknown>;
}

/**
 * Keeps what someone is working on, from their first change to what they `began` with. A change is stored once they
 * pause; `flush` doesn't wait for that. Once it is finished nothing is stored any more, whatever was on its way.
 */
export function createDraftKeeper<Draft, Heir = never>(began: Draft, { save, clear }: Store<Draft, Heir>) {
  let latest = began;
  let heir: Heir | undefined;
  let isStored = true;
  let isFinished = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let last: Promise<unknown> = Promise.resolve();

  const inTurn = (job: () => Promise<unknown>) => {
    last = last.then(job).catch(() => undefined);
    return last;
  };
  const flush = () => {
    clearTimeout(timer);
    return inTurn(async () => {
      if (isStored || isFinished) return;
      isStored = true;
      await save(latest, heir).catch(() => {
        // The next change, or leaving, tries again.
        isStored = false;
      });
    });
  };
  return {
    change(draft: Draft): void {
      if (draft === latest) return;
      latest = draft;
      isStored = false;
      clearTimeout(timer);
      timer = setTimeout(flush, PAUSE_MS);
    },
    flush,
    /** Notes what it is about to become: found there, it is over, even if the app ends before `finish`. */
    handOver(to: Heir): Promise<unknown> {
      heir = to;
      isStored = false;
      return flush();
    },
    finish(): Promise<unknown> {
      isFinished = true;
      clearTimeout(timer);
      return inTurn(clear);
    },
    /** It wasn't finished after all. */
    goOn(): Promise<unknown> {
      isFinished = false;
      heir = undefined;
      isStored = false;
      return flush();
    },
  };
}

export type DraftKeeper<Draft, Heir = never> = ReturnType<typeof createDraftKeeper<Draft, Heir>>;
