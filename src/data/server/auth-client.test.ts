import { writeLocalDataOwner } from "@/data/device/data-owner";
import { readDeviceItem } from "@/platform/storage/device-storage";
import { secureStore } from "@/platform/storage/secure-store";
import { api } from "./api";
import { authClient, isNobodySignedIn, signOutOfService } from "./auth-client";
import { readSessionUser, rememberSessionUser } from "./session-user";
import * as browser from "./transport.web";

/** A fake server with one account. */
let down = false;
/** The HTML page with which a captive portal replaces every response. */
let page = "";
let held: Promise<void> | undefined;
const requests: { path: string; cookie: string | null; credentials?: RequestCredentials }[] = [];

globalThis.fetch = (async (address: string | URL, init: RequestInit = {}) => {
  const path = new URL(String(address)).pathname;
  requests.push({ path, cookie: new Headers(init.headers).get("cookie"), credentials: init.credentials });
  if (down) throw new TypeError("Failed to fetch");
  if (page) return new Response(page);
  if (path.endsWith("/get-session")) await held;
  if (path.endsWith("/sign-in/email"))
    return Response.json(
      { token: "t", user: { id: "anna" } },
      { headers: { "set-cookie": "better-auth.session_token=s1; Max-Age=600; Path=/; HttpOnly" } },
    );
  return Response.json(
    path.endsWith("/get-session") ? { user: { id: "anna" }, session: {} } : { success: true },
  );
}) as typeof fetch;

const signIn = () => authClient.signIn.email({ email: "anna@example.com", password: "a secret" });

beforeEach(() => {
  down = false;
  requests.length = 0;
});

describe("on a phone", () => {
  it("sends the session cookie with every request until the sign-out, even if that is offline", async () => {
    expect((await signIn()).error).toBeNull();
    await api.get("/users/me");
    expect(requests.at(-1)).toMatchObject({ cookie: "better-auth.session_token=s1", credentials: "omit" });
    expect((await authClient.getSession()).data?.user.id).toBe("anna");

    down = true;
    expect(await signOutOfService()).toBe(false);
    expect(requests.at(-1)).toMatchObject({
      path: "/api/auth/sign-out",
      cookie: "better-auth.session_token=s1",
    });
    expect(secureStore.getItem("korvane_cookie")).toBe("{}");
    expect(secureStore.getItem("korvane_session_data")).toBe("{}");
    down = false;
    await api.get("/health");
    expect(requests.at(-1)?.cookie).toBeNull();
  });

  it("leaves it to the server when a session ends", async () => {
    await signIn();
    jest.useFakeTimers({ now: Date.now() + 3_600_000, advanceTimers: true });
    await api.get("/users/me");
    jest.useRealTimers();
    expect(requests.at(-1)?.cookie).toBe("better-auth.session_token=s1");
    await signOutOfService();
  });

  it("keeps a session whose end an older version has stored, and which is over", async () => {
    const cookie = { value: "s0", expires: new Date(Date.now() - 1000).toISOString() };
    secureStore.setItem("korvane_cookie", JSON.stringify({ "better-auth.session_token": cookie }));
    expect(await isNobodySignedIn()).toBe(false);
    await api.get("/users/me");
    expect(requests.map((request) => request.cookie)).toEqual(Array(2).fill("better-auth.session_token=s0"));
    await signOutOfService();
  });

  it("treats the page of a captive portal as a lost connection, not as the end of the session", async () => {
    await signIn();
    for (page of ["<p>Welcome</p>", "Please sign in to our network", "{}"]) {
      expect(await isNobodySignedIn()).toBe(false);
      if (page !== "{}") await expect(signIn()).rejects.toThrow("Network request failed");
    }
    page = "null";
    expect(await isNobodySignedIn()).toBe(true);
    page = "";
  });

  it("sends no request to check the session if there is no cookie", async () => {
    await signOutOfService();
    requests.length = 0;
    expect(await isNobodySignedIn()).toBe(true);
    expect(requests).toEqual([]);
  });

  it.each([
    ["the former account", async () => rememberSessionUser("ben"), "ben"],
    ["a former session of the account", signIn, "anna"],
  ])("race: ignores a late response about %s", async (_whose, changeSession, user) => {
    await signIn();
    let release = () => {};
    held = new Promise((done) => {
      release = done;
    });
    const late = authClient.getSession();
    await new Promise(process.nextTick);
    await changeSession();
    release();
    await expect(late).rejects.toThrow("Network request failed");
    expect(readSessionUser()).toBe(user);
    held = undefined;
    await signOutOfService();
  });

  it("sends no request of the former account once another one has signed in", async () => {
    writeLocalDataOwner("ben");
    await signIn();
    await expect(api.post("/nutrition-logs", {}, { owner: "ben" })).rejects.toMatchObject({ status: 401 });
    expect(requests.map(({ path }) => path)).not.toContain("/api/nutrition-logs");
    await signOutOfService();
  });
});

describe("in a browser, which keeps the cookie itself", () => {
  const request = (path: string) =>
    browser.authRequest(`/api/auth${path}`, (credentials) =>
      fetch(`https://x.example/api/auth${path}`, { credentials }),
    );
  const sent = () => requests.map(({ path, credentials }) => [path.replace("/api/auth", ""), credentials]);

  it("keeps the cookie out of all other requests until the server has confirmed the sign-out", async () => {
    down = true;
    await expect(request("/sign-out")).rejects.toThrow("Network request failed");
    expect((await browser.sessionRequest()).credentials).toBe("omit");
    await expect(request("/sign-in/email")).rejects.toThrow("Network request failed");
    down = false;
    await request("/get-session");
    await request("/sign-in/email");
    expect(sent()).toEqual([
      ["/sign-out", "same-origin"],
      ["/sign-out", "same-origin"],
      ["/get-session", "omit"],
      ["/sign-out", "same-origin"],
      ["/sign-in/email", "same-origin"],
    ]);
    expect(readDeviceItem("korvane.signOutUnconfirmed")).toBeNull();
    expect((await browser.sessionRequest()).credentials).toBe("same-origin");
  });
});
