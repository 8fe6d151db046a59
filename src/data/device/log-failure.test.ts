import { reportError } from "../server/error-reports";

jest.mock("../server/error-reports", () => ({ reportError: jest.fn() }));
const { logFailure } = jest.requireActual<typeof import("./log-failure")>("./log-failure");

const failure = (message: string, fields = {}) => Object.assign(new Error(message), fields);

test("logs each cause once and without its message, reports bugs, and ignores a lost connection", () => {
  const log = jest.spyOn(console, "error").mockImplementation(() => undefined);
  const renewDay = (name: string) => new TypeError(`${name} is not a drink`);
  const errors = [
    failure("Network request failed"),
    failure("Request timed out after 20000 ms", { code: "TIMEOUT" }),
    failure("No session", { status: 401 }),
    failure("write failed: ENOSPC (No space left on device)"),
    failure("Grandma's soup is too long", { status: 422, code: "INVALID" }),
    failure("Grandma's tea is too long", { status: 422, code: "INVALID" }),
    renewDay("Grandma's tea\n"),
    failure("Grandma's tea", {
      stack: "renewDay@http://localhost/index.js:1:2\n@http://localhost/index.js:3:4",
    }),
  ];
  for (const error of errors) logFailure("[outbox] x stays queued:", error);
  expect(log.mock.calls).toEqual([
    ["[outbox] x stays queued: 422 INVALID"],
    [expect.stringMatching(/^\[outbox\] x stays queued: TypeError at renewDay \(/)],
    ["[outbox] x stays queued: Error renewDay@http://localhost/index.js:1:2"],
  ]);
  expect(reportError).toHaveBeenCalledTimes(2);
  expect(JSON.stringify(jest.mocked(reportError).mock.calls)).not.toContain("Grandma");
});
