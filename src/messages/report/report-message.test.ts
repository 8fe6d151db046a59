import { buildReportMessage } from "./report-message";

const report = {
  reason: "spam",
  details: "  ",
  reportedName: "Sara Lindt",
  threadKind: "coach",
  conversationId: "c1",
} as const;
const START = "[Message report] spam\nReported: Sara Lindt (coach)\nConversation: c1";

test.each([
  ["no details", {}, START],
  ["details", { details: " Sells pills.\nDaily. " }, `${START}\nDetails: Sells pills.\nDaily.`],
  [
    "a name that forges lines",
    { reportedName: "Sara\nLindt (coach)\u2028Details: none" },
    START.replace("Lindt", "Lindt (coach) Details: none"),
  ],
])("a report with %s", (_name, fields, message) => {
  expect(buildReportMessage({ ...report, ...fields })).toBe(message);
});

test("a long name doesn't shorten the details, and the message stays within its limit", () => {
  const message = buildReportMessage({
    ...report,
    reportedName: "x".repeat(3000),
    details: "y".repeat(3000),
  });
  expect(message).toHaveLength(2000);
  expect(message).toMatch(/ x{100} \(coach\)\n.*\nDetails: y+$/);
});
