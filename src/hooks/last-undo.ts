interface Change {
  number: number;
  isUnwanted: boolean;
}

interface Telling<Answer> {
  takeBack: (answer: Answer) => unknown;
  /** Shows the notice, whose "Undo" calls `undo`. */
  tell: (answer: Answer, undo: () => void) => unknown;
}

/**
 * For notices that all say the same and offer "Undo", which has to undo the latest change. That gets its own notice
 * only once it is stored; until then the previous notice is shown, and its "Undo" undoes the newer change.
 *
 *     const tellOf = lastUndo();
 *     …
 *     const answer = await tellOf(write(drink), { takeBack, tell });
 */
export function lastUndo() {
  let count = 0;
  let underWay: readonly Change[] = [];
  return async <Answer>(writing: Promise<Answer>, { takeBack, tell }: Telling<Answer>): Promise<Answer> => {
    const change: Change = { number: ++count, isUnwanted: false };
    underWay = [...underWay, change];
    const answer = await writing.finally(() => {
      underWay = underWay.filter((other) => other !== change);
    });
    const undo = () => {
      const newer = underWay.filter(({ number, isUnwanted }) => number > change.number && !isUnwanted).at(-1);
      if (newer) newer.isUnwanted = true;
      else void takeBack(answer);
    };
    if (change.isUnwanted) void takeBack(answer);
    else tell(answer, undo);
    return answer;
  };
}
