import { waitFor } from "@testing-library/react-native";
import { consent, consentAnonymousId, holdConsent } from "@/data/device/consent";
import { outboxCount } from "@/data/device/outbox";
import { ACCEPT_ALL_CONSENT, DEFAULT_CONSENT, normalizeConsentChoices, parseConsent } from "@/domain/consent";
import * as storage from "@/platform/storage/device-storage";
import { flushOutbox } from "@/sync/sending/sender";
import { withQueue } from "../../test/with-queue";
import {
  acceptAllConsent,
  adoptServerConsent,
  consentAllows,
  rejectAllConsent,
  resetConsent,
  setConsent,
  syncConsentFromServer,
} from "./consent";

const mockServer = {
  latest: {} as { choices?: object; createdAt?: string },
  posts: [] as { choices: object; anonId: string; source: string }[],
  createdAt: "",
  isDown: false,
};
jest.mock("@/data/server/endpoints/consent", () => ({
  consentRecords: {
    latest: async () => ({ data: mockServer.latest }),
    save: async (decision: (typeof mockServer.posts)[number]) => {
      if (mockServer.isDown) throw Object.assign(new Error("Down"), { status: 503 });
      mockServer.posts.push(decision);
      mockServer.latest = { choices: decision.choices, createdAt: mockServer.createdAt };
      return { data: { createdAt: mockServer.createdAt } };
    },
  },
}));

const phone = withQueue();
const NOON = Date.parse("2026-05-01T12:00:00Z");
const at = (ms: number) => new Date(NOON + ms).toISOString();

beforeEach(() => {
  Object.assign(mockServer, { latest: {}, posts: [], createdAt: at(0), isDown: false });
});

test.each([
  ["nothing", null, false],
  ["no JSON", "{", false],
  ["another version", '{"version":2,"choices":{"analytics":true},"at":1}', false],
  ["a decision", '{"version":1,"choices":{"analytics":true,"marketing":"true"},"at":"1"}', true],
])("reads %s from the phone", (_name, stored, decided) => {
  expect(parseConsent(stored)).toEqual({
    decided,
    version: 1,
    choices: { ...DEFAULT_CONSENT, analytics: decided },
    at: null,
  });
});

test("only a plain yes allows a purpose, and what is necessary stays on", () => {
  expect(normalizeConsentChoices({ necessary: false, analytics: 1, marketing: true, other: true })).toEqual({
    ...DEFAULT_CONSENT,
    marketing: true,
  });
  expect(normalizeConsentChoices(null)).toEqual(DEFAULT_CONSENT);
});

test.each([
  ["an equal time keeps the phone's own", 0, at(0), false],
  ["a later one is taken over", 0, at(1), true],
  ["one without a time is not", 0, null, false],
])("of two records %s", (_name, own, createdAt, isTaken) => {
  holdConsent(DEFAULT_CONSENT, NOON + own);
  adoptServerConsent(ACCEPT_ALL_CONSENT, createdAt);
  expect(consentAllows("marketing")).toBe(isTaken);
});

test("a refusal without a server holds against the old consent there, and reaches it later", async () => {
  acceptAllConsent({ source: "settings" });
  await waitFor(() => expect(consent.get().at).toBe(NOON));
  mockServer.latest = { choices: ACCEPT_ALL_CONSENT, createdAt: new Date(Date.now() + 60_000).toISOString() };

  phone.setOnline(false);
  rejectAllConsent({ source: "settings" });
  await waitFor(async () => expect(await outboxCount()).toBe(1));
  await syncConsentFromServer();
  expect(consent.get().choices).toEqual(DEFAULT_CONSENT);

  phone.setOnline(true);
  mockServer.createdAt = at(5000);
  await flushOutbox();
  expect(mockServer.posts.map(({ choices }) => choices)).toEqual([ACCEPT_ALL_CONSENT, DEFAULT_CONSENT]);
  expect(mockServer.posts[1]?.anonId).toBe(mockServer.posts[0]?.anonId);
  expect(consent.get().at).toBe(NOON + 5000);
});

const ONLY_ANALYTICS = { ...DEFAULT_CONSENT, analytics: true };
const NOT_MARKETING = { ...ACCEPT_ALL_CONSENT, marketing: false };

describe("decided without a connection an hour ago", () => {
  const HOUR = 3_600_000;
  /** Makes the decisions offline, and goes online an hour later. */
  const decideAndConnect = async (decisions: object[], elsewhere: object | null, minutesLater = 30) => {
    const clock = jest.spyOn(Date, "now").mockReturnValue(NOON);
    phone.setOnline(false);
    for (const choices of decisions) {
      clock.mockReturnValue(Date.now() + 1000);
      setConsent(normalizeConsentChoices(choices));
    }
    await waitFor(async () => expect(await outboxCount()).toBe(decisions.length));
    if (elsewhere) mockServer.latest = { choices: elsewhere, createdAt: at(minutesLater * 60_000) };
    clock.mockReturnValue(NOON + HOUR);
    mockServer.createdAt = at(HOUR);
    phone.setOnline(true);
    await flushOutbox();
    clock.mockRestore();
    expect(await outboxCount()).toBe(0);
    return [mockServer.posts.map(({ choices }) => choices), consent.get().choices];
  };

  test.each([
    ["yes, then no elsewhere: nothing is allowed", ACCEPT_ALL_CONSENT, DEFAULT_CONSENT, [], DEFAULT_CONSENT],
    [
      "no, then yes elsewhere: the refusal goes",
      DEFAULT_CONSENT,
      ACCEPT_ALL_CONSENT,
      [DEFAULT_CONSENT],
      DEFAULT_CONSENT,
    ],
    ["each allows something else: only what both do", NOT_MARKETING, ONLY_ANALYTICS, [], ONLY_ANALYTICS],
    ["yes, and nothing elsewhere", ACCEPT_ALL_CONSENT, null, [ACCEPT_ALL_CONSENT], ACCEPT_ALL_CONSENT],
  ])("%s", async (_, here, elsewhere, sent, held) => {
    expect(await decideAndConnect([here], elsewhere)).toEqual([sent, held]);
  });

  test("what was decided elsewhere before has been replaced", async () => {
    expect(await decideAndConnect([ACCEPT_ALL_CONSENT], DEFAULT_CONSENT, -30)).toEqual([
      [ACCEPT_ALL_CONSENT],
      ACCEPT_ALL_CONSENT,
    ]);
  });

  test("whoever has changed their mind on this phone has their last word", async () => {
    expect(await decideAndConnect([DEFAULT_CONSENT, ACCEPT_ALL_CONSENT], null)).toEqual([
      [DEFAULT_CONSENT, ACCEPT_ALL_CONSENT],
      ACCEPT_ALL_CONSENT,
    ]);
  });
});

test("only the answer to the newest decision dates it", async () => {
  const first = acceptAllConsent();
  consent.set({ ...first, choices: DEFAULT_CONSENT, at: Number(first.at) + 1 });
  await waitFor(() => expect(mockServer.posts).toHaveLength(1));
  await flushOutbox();
  expect(consent.get().at).toBe(Number(first.at) + 1);
});

test("a reset forgets the decision, not the installation, and takes nothing back until the next one", async () => {
  acceptAllConsent();
  const id = consentAnonymousId();
  resetConsent();
  mockServer.latest = { choices: ACCEPT_ALL_CONSENT, createdAt: at(9_000_000_000) };
  await flushOutbox();
  await syncConsentFromServer();
  expect(consent.get().decided).toBe(false);
  expect(consentAnonymousId()).toBe(id);
});

test("on a phone that can't store it, the decision holds for this run", () => {
  jest.spyOn(storage.deviceStorage, "setItem").mockImplementation(() => {
    throw new Error("Full");
  });
  const heard = jest.fn();
  const stop = consent.subscribe(heard);
  holdConsent(ACCEPT_ALL_CONSENT, NOON);
  stop();
  expect(heard).toHaveBeenCalledTimes(1);
  expect(consentAllows("analytics")).toBe(true);
});
