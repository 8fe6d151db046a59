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
    failure("Grandma's soup is too long", { status: 422, code: "INVALID" }),
    failure("Grandma's tea is too long", { status: 422, code: "INVALID" }),
    renewDay("Grandma's tea\n"),
  ];
  for (const error of errors) logFailure("[outbox] x stays queued:", error);
  expect(log.mock.calls).toEqual([
    ["[outbox] x stays queued: 422 INVALID"],
    [expect.stringMatching(/^\[outbox\] x stays queued: TypeError at renewDay \(/)],
  ]);
  expect(reportError).toHaveBeenCalledTimes(1);
  expect(JSON.stringify(jest.mocked(reportError).mock.calls)).not.toContain("Grandma");
});
