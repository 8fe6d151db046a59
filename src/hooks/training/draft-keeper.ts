const DEBOUNCE_MS = 400;

interface Store<Draft, Successor> {
  save(draft: Draft, successor?: Successor): Promise<unknown>;
  clear(): Promise<unknown>;
}

/**
 * Autosaves a draft once it differs from what it `began` as. Saving is debounced; `flush` saves at once. After `finish`
 * nothing is stored any more, not even pending changes.
 */
export function createDraftKeeper<Draft, Successor = never>(
  began: Draft,
  { save, clear }: Store<Draft, Successor>,
) {
  let latest = began;
  let successor: Successor | undefined;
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
      await save(latest, successor).catch(() => {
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
      timer = setTimeout(flush, DEBOUNCE_MS);
    },
    flush,
    /**
     * Stores what the draft is about to become. If that is found later, the draft is over, even if the app was closed
     * before `finish`.
     */
    handOver(to: Successor): Promise<unknown> {
      successor = to;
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
      successor = undefined;
      isStored = false;
      return flush();
    },
  };
}

export type DraftKeeper<Draft, Successor = never> = ReturnType<typeof createDraftKeeper<Draft, Successor>>;
