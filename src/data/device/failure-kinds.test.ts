import {
  isGenuineNetworkError,
  isLikelyNetworkError,
  isServerError,
  isUnauthorizedError,
} from "./failure-kinds";

let mockOnline = true;
jest.mock("@/platform/lifecycle/device-signals", () => ({ isDeviceOnline: () => mockOnline }));
beforeEach(() => {
  mockOnline = true;
});

const failure = (message: string, fields = {}) => Object.assign(new Error(message), fields);

test.each([
  [
    "a server error without a message",
    failure("API GET /x failed (503)", { status: 503 }),
    [true, false, true, false],
  ],
  ["a server error with a message", failure("Out of order", { status: 503 }), [false, false, true, false]],
  [
    "a timeout",
    failure("Request timed out after 20000 ms", { code: "TIMEOUT", status: 200 }),
    [true, true, false, false],
  ],
  ["no status at all", failure("API GET /x failed (0)", { status: 0 }), [true, true, false, false]],
  ["a thrown text", "Network request failed", [true, true, false, false]],
  ["a refusal", failure("No", { status: 400 }), [false, false, false, false]],
  ["no session", failure("API GET /x failed (401)", { status: 401 }), [false, false, false, true]],
  ["nothing", undefined, [false, false, false, false]],
])("%s", (_name, error, expected) => {
  expect([
    isLikelyNetworkError(error),
    isGenuineNetworkError(error),
    isServerError(error),
    isUnauthorizedError(error),
  ]).toEqual(expected);
});

test("offline, every error is a likely network error, but one with a status isn't a genuine one", () => {
  mockOnline = false;
  const refusal = failure("No", { status: 400 });
  expect([isLikelyNetworkError(refusal), isGenuineNetworkError(refusal)]).toEqual([true, false]);
});
