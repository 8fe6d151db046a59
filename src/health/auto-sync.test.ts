import { AppState, type AppStateStatus } from "react-native";
import { setLocalDataOwner } from "@/data/device/records";
import { integrations } from "@/data/server/endpoints/integrations";
import { forgetHealthStore, healthStore } from "../../test/fake-health-connect";
import { forgetDatabases } from "../../test/fake-sqlite";
import { connectHealthByButton, rememberHealthWanted, startHealthAutoSync } from "./auto-sync";

const sync = jest.spyOn(integrations, "appleHealthSync");
const steps = () => ({ Steps: { [new Date().toLocaleDateString("sv")]: { COUNT_TOTAL: 5 } } });

const watching = new Set<(state: AppStateStatus) => void>();
const comeBack = () => {
  for (const listener of [...watching]) listener("active");
};
let users = 0;
let userId: string;
let stop: () => void;
beforeEach(async () => {
  jest.useFakeTimers({ doNotFake: ["setImmediate", "nextTick", "queueMicrotask"] });
  jest.spyOn(AppState, "addEventListener").mockImplementation((_type, listener) => {
    watching.add(listener as (state: AppStateStatus) => void);
    return { remove: () => watching.delete(listener as (state: AppStateStatus) => void) } as never;
  });
  forgetDatabases();
  forgetHealthStore();
  // Until it restarts, the app remembers whom it has asked.
  userId = `user-${++users}`;
  await setLocalDataOwner(userId);
  Object.assign(healthStore, { installed: true, answer: ["Steps"], totals: steps() });
  sync.mockReset().mockResolvedValue({});
});
afterEach(() => {
  stop?.();
  jest.useRealTimers();
});

/** Waits until everything in progress has ended. */
const settle = async () => {
  for (let turn = 0; turn < 60; turn += 1) await new Promise(setImmediate);
};

const start = async (options: Parameters<typeof startHealthAutoSync>[0] = {}) => {
  stop = startHealthAutoSync({ userId, ...options });
  jest.advanceTimersByTime(1);
  await settle();
};

const later = async (seconds: number) => {
  jest.advanceTimersByTime(seconds * 1000);
  comeBack();
  await settle();
};

test("a client who agrees is asked once; each return after a minute syncs new values", async () => {
  const [onSynced, confirmFirstRequest] = [jest.fn(), jest.fn(async () => true)];
  await start({ onSynced, confirmFirstRequest });
  expect([healthStore.timesAsked, onSynced.mock.calls.length]).toEqual([1, 1]);
  await later(30);
  expect(onSynced).toHaveBeenCalledTimes(1);
  await later(31);
  expect(onSynced).toHaveBeenCalledTimes(2);
  expect([healthStore.timesAsked, confirmFirstRequest.mock.calls.length]).toEqual([1, 1]);
});

test.each([
  ["declines the question", async () => false, 0],
  ["refuses in the phone's dialog", async () => true, 1],
])(
  "a client who %s isn't asked again and never counts as connected",
  async (_name, confirmFirstRequest, asked) => {
    healthStore.answer = [];
    await start({ confirmFirstRequest });
    await later(61);
    await later(61);
    stop();
    await start({ confirmFirstRequest: async () => true });
    expect([healthStore.timesAsked, sync.mock.calls.length]).toEqual([asked, 0]);
  },
);

test("a question that was closed without an answer is asked again", async () => {
  const confirmFirstRequest = jest.fn<Promise<boolean | null>, []>(async () => null);
  await start({ confirmFirstRequest });
  expect(healthStore.timesAsked).toBe(0);
  confirmFirstRequest.mockResolvedValue(true);
  await later(61);
  expect(healthStore.timesAsked).toBe(1);
});

test("consent given before there was a health store isn't asked for again, and the phone's dialog opens once", async () => {
  const confirmFirstRequest = jest.fn(async () => false);
  await rememberHealthWanted(userId, "unsupported");
  await start({ confirmFirstRequest });
  expect([confirmFirstRequest.mock.calls.length, healthStore.timesAsked]).toEqual([0, 1]);
  stop();
  await start({ confirmFirstRequest });
  expect([confirmFirstRequest.mock.calls.length, healthStore.timesAsked]).toEqual([0, 1]);
});

describe("on a phone that shares its health data with another account", () => {
  const next = async (confirmFirstRequest: (isSharedByOther: boolean) => Promise<boolean>) => {
    stop?.();
    await start({ confirmFirstRequest });
  };
  beforeEach(async () => {
    await start({ confirmFirstRequest: async () => true });
    expect(sync).toHaveBeenCalledTimes(1);
    sync.mockClear();
    userId = `user-${++users}`;
    await setLocalDataOwner(userId);
  });

  test("the next account is told so, and its refusal holds until it connects by the button", async () => {
    const ask = jest.fn(async () => false);
    await next(ask);
    await later(61);
    await next(ask);
    expect([ask.mock.calls, sync.mock.calls]).toEqual([[[true]], []]);
    expect(await connectHealthByButton()).toBe("synced");
    await next(ask);
    expect([ask.mock.calls.length, sync.mock.calls.length]).toEqual([1, 2]);
  });

  test("a permission given for another account doesn't override a refusal in the phone's dialog", async () => {
    await rememberHealthWanted(userId, "denied");
    await next(async () => true);
    expect(sync).not.toHaveBeenCalled();
  });
});

test("without a health store nobody is asked, until there is one", async () => {
  healthStore.installed = false;
  await start();
  healthStore.installed = true;
  await later(61);
  expect(healthStore.timesAsked).toBe(1);
});

test("a return during a sync starts no second one, and a stopped sync reports nothing", async () => {
  let answer = (_types: string[]) => {};
  healthStore.answer = new Promise((resolve) => (answer = resolve));
  const onSynced = jest.fn();
  await start({ onSynced });
  await later(61);
  await later(61);
  expect(healthStore.timesAsked).toBe(1);
  stop();
  answer(["Steps"]);
  await settle();
  await later(61);
  expect(sync).toHaveBeenCalledTimes(1);
  expect(onSynced).not.toHaveBeenCalled();
});
