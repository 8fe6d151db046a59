import { type GateScreen, gateScreen } from "./gate-rules";

const client = { id: "mia", role: "client", onboardingCompleted: true } as const;
const nothing = { user: {}, isPending: false, isUnreachable: false, isFailed: false };
const unreachable = { isUnreachable: true, isFailed: true };

test.each<[GateScreen, string, Partial<Parameters<typeof gateScreen>[0]>]>([
  ["splash", "the first fetch is in flight", { isPending: true }],
  ["offline", "no user is cached and the server is unreachable", unreachable],
  ["offline", "a coach is cached and the server is unreachable", { user: { role: "coach" }, ...unreachable }],
  ["splash", "the session is refused, even with a cached client", { user: client, isFailed: true }],
  ["splash", "a coach is redirected", { user: { role: "coach" } }],
  ["shell", "a client has completed onboarding", { user: client }],
  ["shell", "a known client is offline", { user: client, ...unreachable }],
  ["move-data", "the data have to move to the server first", { user: { ...client, mustMoveToServer: true } }],
  ["shell", "they can't move offline", { user: { ...client, mustMoveToServer: true }, ...unreachable }],
  ["onboarding", "onboarding isn't completed", { user: { ...client, onboardingCompleted: false } }],
  ["offline", "and they are offline", { user: { ...client, onboardingCompleted: false }, ...unreachable }],
])("shows %s when %s", (screen, _when, identity) => {
  expect(gateScreen({ ...nothing, ...identity })).toBe(screen);
});
