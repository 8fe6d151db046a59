import { writeLocalDataOwner } from "@/data/device/data-owner";
import { isLikelyNetworkError } from "@/data/device/failure-kinds";
import { TextFile } from "@/platform/files/text-file";
import { API_ORIGIN } from "@/platform/server-origin";
import { secureStore } from "@/platform/storage/secure-store";
import { api, FORM_REQUEST_TIMEOUT_MS, REQUEST_TIMEOUT_MS } from "./api";
import { parseReplyPieces } from "./exchange";
import { rememberSessionUser } from "./session-user";
import { subscribeToUnauthorized } from "./unauthorized";

const fetched = jest.fn<Promise<Response>, [string, RequestInit]>();
const reports = () => fetched.mock.calls.filter(([address]) => address.endsWith("/observability/errors"));

function answer(body: string | null, status = 200): void {
  fetched.mockImplementation(async () => new Response(body, { status }));
}

/** The error of a call. The test fails if there is none. */
const failureOf = (call: Promise<unknown>) =>
  call.then(
    () => Promise.reject(new Error("the call should have failed")),
    (error) => error,
  );

beforeEach(() => {
  fetched.mockReset();
  globalThis.fetch = fetched as unknown as typeof fetch;
  secureStore.setItem("korvane_cookie", JSON.stringify({ "better-auth.session_token": { value: "abc" } }));
});
afterEach(() => jest.useRealTimers());

describe("a request", () => {
  it("carries the session and the time zone, and a content type only with a body", async () => {
    answer('{"id":"1"}');
    const calls: [() => Promise<unknown>, string, string | undefined][] = [
      [() => api.get("/users/me"), "GET", undefined],
      [() => api.post("/coach/invites", {}), "POST", "{}"],
      [() => api.del("/notifications", { body: { ids: ["a"] } }), "DELETE", '{"ids":["a"]}'],
      [() => api.put("/messages/1"), "PUT", undefined],
    ];
    for (const [call, method, body] of calls) {
      expect(await call()).toEqual({ id: "1" });
      const [address, init] = fetched.mock.lastCall ?? [];
      expect(address).toMatch(new RegExp(`^${API_ORIGIN}/api/`));
      expect(init).toMatchObject({ method, credentials: "omit" });
      expect(init?.body).toBe(body);
      expect(init?.headers).toEqual({
        Accept: "application/json",
        Cookie: "better-auth.session_token=abc",
        "X-Timezone": Intl.DateTimeFormat().resolvedOptions().timeZone,
        ...(body && { "Content-Type": "application/json" }),
      });
    }
  });

  it("that is read in pieces keeps a letter that spans two of them", async () => {
    const pieces = new ReadableStream({
      start(body) {
        for (const byte of new TextEncoder().encode('"قهوة"')) body.enqueue(Uint8Array.of(byte));
        body.close();
      },
    });
    fetched.mockResolvedValue(new Response(pieces));
    expect(await api.get("/daily-logs", { read: parseReplyPieces })).toBe("قهوة");
  });

  it("has no cookie header while nobody is signed in", async () => {
    secureStore.setItem("korvane_cookie", "{}");
    answer(null, 204);
    expect(await api.get("/health")).toBeNull();
    expect(fetched.mock.lastCall?.[1].headers).not.toHaveProperty("Cookie");
  });

  it("isn't sent if its account isn't the signed-in one", async () => {
    answer("{}");
    writeLocalDataOwner("anna");
    await api.get("/users/me", { owner: "anna" });
    await expect(api.get("/users/me", { owner: "ben" })).rejects.toMatchObject({ status: 401 });
    // Ben has signed in; the device's data still are Anna's.
    rememberSessionUser("ben");
    await expect(api.get("/users/me", { owner: "anna" })).rejects.toMatchObject({ status: 401 });
    expect(fetched).toHaveBeenCalledTimes(1);
    rememberSessionUser(null);
    writeLocalDataOwner(null);
  });
});

describe("refusals", () => {
  it.each([
    [409, '{"error":"Taken","code":"SLOT_TAKEN"}', "Taken", "SLOT_TAKEN", 0],
    [500, "", "API GET /x?a=1 failed (500)", null, 1],
    [502, "bad gateway", "API GET /x?a=1 failed (502): bad gateway", null, 1],
    [503, '{"error":"Off","code":"PAYMENTS_NOT_LIVE"}', "Off", "PAYMENTS_NOT_LIVE", 0],
  ])("%i %s", async (status, body, message, code, reported) => {
    answer(body, status);
    const error = await failureOf(api.get("/x?a=1"));
    expect(error).toMatchObject({ message, status, code, details: null, name: "Error" });
    await new Promise(process.nextTick);
    expect(reports()).toHaveLength(reported);
  });

  it("reports a 401 before the call rejects, except below /auth/", async () => {
    const heard: string[] = [];
    const unsubscribe = subscribeToUnauthorized((path) => heard.push(path));
    answer("", 401);
    await failureOf(api.get("/users/me")).then(() => heard.push("caller"));
    await failureOf(api.post("/auth/check-email", {}));
    unsubscribe();
    expect(heard).toEqual(["/users/me", "caller"]);
  });

  it("rejects without a status if a successful response isn't JSON", async () => {
    answer("");
    expect((await failureOf(api.get("/x"))).status).toBeUndefined();
  });
});

describe("timeouts", () => {
  const never = new Promise<never>(() => undefined);
  const stalled = (status: number) => {
    const response = new Response("{}", { status });
    jest.spyOn(response, "text").mockReturnValue(never);
    return response;
  };

  it.each([
    ["no answer", () => never, () => api.get("/x"), REQUEST_TIMEOUT_MS],
    [
      "no answer to an upload",
      () => never,
      () => api.postForm("/x", new FormData()),
      FORM_REQUEST_TIMEOUT_MS,
    ],
    ["no progress of a download", () => never, () => api.download("/x"), TextFile.idleTimeoutMs],
    ["a body that stalls", async () => stalled(200), () => api.get("/x"), REQUEST_TIMEOUT_MS],
  ])("%s", async (_, answering, call, deadline) => {
    jest.useFakeTimers();
    fetched.mockImplementation(answering);
    const failure = failureOf(call());
    await jest.advanceTimersByTimeAsync(deadline);
    const error = await failure;
    expect(error).toMatchObject({ message: `Request timed out after ${deadline} ms`, code: "TIMEOUT" });
    expect(error.status).toBeUndefined();
    expect(isLikelyNetworkError(error)).toBe(true);
    expect(fetched.mock.lastCall?.[1].signal?.aborted).toBe(true);
  });

  it("a refusal whose body stalls keeps its status", async () => {
    jest.useFakeTimers();
    fetched.mockImplementation(async () => stalled(404));
    const failure = failureOf(api.get("/x"));
    await jest.advanceTimersByTimeAsync(REQUEST_TIMEOUT_MS);
    expect(await failure).toMatchObject({ status: 404, message: "API GET /x failed (404)" });
  });

  it("an abort by the caller stays an abort", async () => {
    fetched.mockImplementation(
      (_, { signal }) =>
        new Promise((_resolve, reject) => {
          const stop = () => reject(new Error("aborted"));
          if (signal?.aborted) stop();
          signal?.addEventListener("abort", stop);
        }),
    );
    const during = new AbortController();
    const failure = failureOf(api.get("/x", { signal: during.signal }));
    await new Promise(process.nextTick);
    during.abort();
    expect((await failure).message).toBe("aborted");
    expect((await failureOf(api.get("/x", { signal: during.signal }))).message).toBe("aborted");
  });
});
