const PAUSE_MS = 400;

interface Store<Draft, Heir> {
  save(draft: Draft, heir?: Heir): Promise<unknown>;
  clear(): Promise<unknown>;
}

/**
 * Autosaves a draft once it differs from what it `began` as. Saving is debounced; `flush` saves at once. After `finish`
 * nothing is stored any more, not even pending changes.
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
        // Retried with the next change or `flush`.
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
    /**
     * Stores what the draft is about to become. If that is found later, the draft is over, even if the app was closed
     * before `finish`.
     */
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
    /** Undoes `finish` and `handOver`. */
    goOn(): Promise<unknown> {
      isFinished = false;
      heir = undefined;
      isStored = false;
      return flush();
    },
  };
}

export type DraftKeeper<Draft, Heir = never> = ReturnType<typeof createDraftKeeper<Draft, Heir>>;
