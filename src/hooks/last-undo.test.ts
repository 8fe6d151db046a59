import { lastUndo } from "./last-undo";

/** Foods being logged. Each write ends when the test says so. */
function logging() {
  const tellOf = lastUndo();
  const undos: Record<string, () => void> = {};
  const takenBack: string[] = [];
  const log = (food: string) => {
    let end = { store: () => {}, fail: () => {} };
    const writing = new Promise<string>((resolve, reject) => {
      end = { store: () => resolve(food), fail: () => reject(new Error("No")) };
    });
    const told = tellOf(writing, {
      takeBack: (stored) => takenBack.push(stored),
      tell: (stored, undo) => {
        undos[stored] = undo;
      },
    }).catch(() => undefined);
    const after = (step: () => void) => async () => {
      step();
      await told;
    };
    return { store: after(end.store), fail: after(end.fail) };
  };
  return { log, undos, takenBack };
}

test("until the latest change has its own notice, Undo on the previous notice undoes it", async () => {
  const { log, undos, takenBack } = logging();
  await log("apple").store();
  const [bread, cheese] = [log("bread"), log("cheese")];
  undos.apple?.();
  expect(takenBack).toEqual([]);
  await bread.store();
  await cheese.store();
  expect([takenBack, Object.keys(undos)]).toEqual([["cheese"], ["apple", "bread"]]);
  undos.bread?.();
  expect(takenBack).toEqual(["cheese", "bread"]);
});

test("Undo never means a change that was refused, or one that was begun earlier", async () => {
  const { log, undos, takenBack } = logging();
  const slow = log("soup");
  await log("apple").store();
  await log("bread").fail();
  undos.apple?.();
  await slow.store();
  expect([takenBack, Object.keys(undos)]).toEqual([["apple"], ["apple", "soup"]]);
});
