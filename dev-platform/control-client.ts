import type { PlatformControl } from "./control";

/** The control calls for a test that runs in another process than the platform. */
export function controlOver(origin: string): PlatformControl {
  const call =
    (operation: string) =>
    // biome-ignore lint/suspicious/noExplicitAny: the types stand in PlatformControl
    async (argument?: unknown): Promise<any> => {
      const response = await fetch(`${origin}/__control/${operation}`, {
        method: "POST",
        body: argument === undefined ? undefined : JSON.stringify(argument),
      });
      const { result, error } = await response.json();
      if (!response.ok) throw new Error(error);
      return result;
    };
  return {
    fault: call("fault"),
    clearFaults: call("clearFaults"),
    requests: call("requests"),
    clearRequests: call("clearRequests"),
    endSessions: call("endSessions"),
    addUser: call("addUser"),
    mintIdToken: call("mintIdToken"),
    twoFactorCode: call("twoFactorCode"),
    twoFactorSecret: call("twoFactorSecret"),
    resetLinks: call("resetLinks"),
    records: call("records"),
    putRecord: call("putRecord"),
    reset: call("reset"),
  };
}
