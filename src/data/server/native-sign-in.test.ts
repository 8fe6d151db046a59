import { nextGoogleChoice, statusCodes } from "../../../test/fake-google";
import { describeAuthError } from "./describe-auth-error";
import { linkNativeSocialAccount, nativeSocialSignIn } from "./native-sign-in";

/** The responses of the authentication service, by path. */
let answers: Record<string, () => Response> = {};
const asked: string[] = [];
globalThis.fetch = (async (address: string | URL, { body }: RequestInit = {}) => {
  const path = new URL(String(address)).pathname.replace("/api/auth", "");
  asked.push(`${path} ${body ?? ""}`);
  return answers[path]?.() ?? Response.json({ user: { id: "anna" }, session: {} });
}) as typeof fetch;

const chosen = (idToken: string | null) => ({ type: "success", data: { idToken } }) as const;
const refusal = (message: string) => () => Response.json({ message, code: "NO" }, { status: 400 });

beforeEach(() => {
  answers = {};
  asked.length = 0;
  nextGoogleChoice(chosen("google-token"));
});

it("signs in with the chosen account and reads the session back", async () => {
  expect(await nativeSocialSignIn("google")).toBe(true);
  expect(asked[0]).toBe('/sign-in/social {"provider":"google","idToken":{"token":"google-token"}}');
  expect(asked.slice(1)).toContain("/get-session ");
});

it("sends nothing if the user cancels, or for an unknown provider", async () => {
  nextGoogleChoice({ type: "cancelled" });
  expect(await nativeSocialSignIn("google")).toBe("canceled");
  nextGoogleChoice(Object.assign(new Error("closed"), { code: statusCodes.SIGN_IN_CANCELLED }));
  expect(await linkNativeSocialAccount("google")).toBe("canceled");
  expect(await nativeSocialSignIn("toString")).toBe(false);
  await expect(linkNativeSocialAccount("other")).rejects.toThrow("Unknown sign-in provider: other");
  expect(asked).toEqual([]);
});

it.each([
  ["appNotRegistered", new Error("DEVELOPER_ERROR"), {}],
  ["appNotRegistered", new Error("invalid client"), {}],
  ["providerFailed", new Error("code 100"), {}],
  ["providerFailed", chosen(null), {}],
  ["accountNotLinked", chosen("t"), { "/sign-in/social": refusal("User already exists") }],
  ["serverRejected", chosen("t"), { "/sign-in/social": refusal("Bad token") }],
  ["sessionNotSaved", chosen("t"), { "/get-session": () => Response.json(null) }],
  ["sessionNotSaved", chosen("t"), { "/get-session": refusal("down") }],
])("names the reason: %s", async (reason, choice, refusing) => {
  nextGoogleChoice(choice);
  answers = refusing;
  await expect(nativeSocialSignIn("google")).rejects.toMatchObject({
    code: "SOCIAL_SIGN_IN_FAILED",
    provider: "Google",
    reason,
  });
});

it("rejects with the server's reason if an account can't be linked", async () => {
  answers = { "/link-social": refusal("Linked elsewhere") };
  await expect(linkNativeSocialAccount("google")).rejects.toMatchObject({
    message: "Linked elsewhere (NO, HTTP 400)",
    code: "NO",
  });
});

it.each([
  [undefined, ""],
  [{}, ""],
  [" text ", "text"],
  [{ message: "Invalid password", code: "INVALID", status: 401 }, "Invalid password (INVALID, HTTP 401)"],
  [{ message: "INVALID", code: "INVALID", status: 0 }, "INVALID"],
  [{ error: new Error("nested"), status: "500" }, "nested"],
  [{ message: " " }, '{"message":" "}'],
  [{ code: "NO", status: 500 }, '{"code":"NO","status":500} (HTTP 500)'],
])("describes %j", (error, text) => expect(describeAuthError(error)).toBe(text));
