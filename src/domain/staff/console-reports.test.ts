import { errorReportText, errorRequest } from "./console-reports";

const TIMES = { firstSeenAt: "2026-05-01T08:00:00Z", lastSeenAt: "2026-05-02T09:30:00Z" };

test("a copied report says everything that is known", () => {
  const report = {
    ...TIMES,
    id: "1",
    source: "request",
    name: "RequestError",
    message: "Gone",
    route: "/api/foods",
    method: "GET",
    statusCode: 410,
    occurrences: 3,
    userId: "mia",
    role: "client",
    userAgent: "Phone",
    stack: "at once",
  };
  expect(errorReportText(report)).toBe(`RequestError: Gone
Source: request
Route: /api/foods (GET) · 410
Occurrences: 3
First seen: 2026-05-01T08:00:00Z
Last seen: 2026-05-02T09:30:00Z
User: client · mia
User agent: Phone

at once`);
});

test("and names what isn't", () => {
  const report = { ...TIMES, id: "1", source: "client", message: "Gone", occurrences: 1, statusCode: 500 };
  expect(errorReportText(report)).toBe(`Gone
Source: client
Route: — · 500
Occurrences: 1
First seen: 2026-05-01T08:00:00Z
Last seen: 2026-05-02T09:30:00Z
User: —

(no stack trace)`);
  expect(errorReportText({ ...report, userId: "mia" })).toContain("User: ? · mia");
  expect([errorRequest(report), errorRequest({ ...report, statusCode: null })]).toEqual(["500", "—"]);
});
