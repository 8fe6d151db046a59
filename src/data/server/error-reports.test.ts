import { expo } from "../../../app.json";

const PENDING = "korvane.pendingFatalError";

/** The device's storage, as the modules of this start see it. */
const storage = (): typeof import("@/platform/storage/device-storage") =>
  require("@/platform/storage/device-storage");
const pending = () => storage().readDeviceItem(PENDING);

let status = 200;
const sent: { message: string; source: string; route: string; stack: string | null }[] = [];

globalThis.fetch = (async (_address: string, init: RequestInit) => {
  if (status === 0) throw new TypeError("Network request failed");
  sent.push(JSON.parse(String(init.body)));
  return new Response("", { status });
}) as unknown as typeof fetch;

const settle = () => new Promise((resolve) => setImmediate(resolve));

/** The reporter as it is after a start of the app. */
function start(): typeof import("./error-reports") {
  jest.resetModules();
  sent.length = 0;
  status = 200;
  return require("./error-reports");
}

it("reports each error once, and at most 20 in a run", async () => {
  const { reportError } = start();
  const long = "x".repeat(1000);
  reportError(new Error(`${long}a`));
  reportError(new Error(`${long}b`));
  reportError(new Error(`${long}a`), { source: "render" });
  reportError(new Error(""));
  reportError(new Error("offline"), { source: "request", statusCode: 0 });
  await settle();
  expect(sent.map(({ source }) => source)).toEqual(["client", "render"]);
  for (let each = 0; each < 30; each++) reportError(`thrown text ${each}`);
  await settle();
  expect(sent).toHaveLength(20);
  // Not the installed release's version: an update may be running.
  const appVersion = expo.version;
  expect(sent.at(-1)).toMatchObject({ message: "thrown text 17", stack: null, route: "/", appVersion });
});

it("removes secrets from reports", async () => {
  const { reportError } = start();
  const error = new Error(
    'API GET /invites/company/s3cret-link failed (500): {"token":"s3cret"} fcm:s3cret eyJhbGci.s3cret.s3cret',
  );
  reportError(error, { source: "request", statusCode: 500, route: "/api/invites/coach/s3cret/register" });
  await settle();
  expect(JSON.stringify(sent)).not.toContain("s3cret");
  expect(sent[0]).toMatchObject({ route: "/api/invites/coach/…/register" });
});

it("stores a fatal error until a later start has reported it", async () => {
  const previous = jest.fn();
  let handler: (error: unknown, fatal?: boolean) => void = previous;
  Object.assign(globalThis, {
    ErrorUtils: {
      getGlobalHandler: () => handler,
      setGlobalHandler: (next: typeof handler) => {
        handler = next;
      },
    },
  });
  const first = start();
  const uninstall = first.installGlobalErrorReporting();
  status = 0;
  handler("boom", true);
  uninstall();
  expect(handler).toBe(previous);
  expect(previous).toHaveBeenCalledWith("boom", true);

  const saved = String(pending());
  for (const [answer, left] of [
    [0, saved],
    [500, saved],
    [200, null],
  ] as const) {
    const { installGlobalErrorReporting } = start();
    storage().writeDeviceItem(PENDING, saved);
    status = answer;
    installGlobalErrorReporting();
    await settle();
    expect(pending()).toBe(left);
  }
  expect(sent).toEqual([expect.objectContaining({ message: "boom", source: "unhandled" })]);

  const { installGlobalErrorReporting } = start();
  storage().writeDeviceItem(PENDING, "{half");
  installGlobalErrorReporting();
  await settle();
  expect([sent, pending()]).toEqual([[], null]);
});
