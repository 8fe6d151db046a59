import { type GateScreen, gateScreen } from "./gate-rules";

const client = { id: "mia", role: "client", onboardingCompleted: true } as const;
const nothing = { user: {}, isPending: false, isUnreachable: false, isFailed: false };
const unreachable = { isUnreachable: true, isFailed: true };

test.each<[GateScreen, string, Partial<Parameters<typeof gateScreen>[0]>]>([
  ["splash", "the first reading is under way", { isPending: true }],
  ["offline", "nobody is known and nothing answers", unreachable],
  ["offline", "a coach is known and nothing answers", { user: { role: "coach" }, ...unreachable }],
  ["splash", "the session is refused, whoever was here before", { user: client, isFailed: true }],
  ["splash", "a coach is led away", { user: { role: "coach" } }],
  ["shell", "a client is in", { user: client }],
  ["shell", "a client goes on without the server", { user: client, ...unreachable }],
  ["move-data", "the data have to move first", { user: { ...client, mustMoveToServer: true } }],
  ["shell", "they can't move now", { user: { ...client, mustMoveToServer: true }, ...unreachable }],
  ["onboarding", "questions are open", { user: { ...client, onboardingCompleted: false } }],
  ["offline", "and can't be sent", { user: { ...client, onboardingCompleted: false }, ...unreachable }],
])("shows %s when %s", (screen, _when, identity) => {
  expect(gateScreen({ ...nothing, ...identity })).toBe(screen);
});
