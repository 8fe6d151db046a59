import { authClient } from "@/data/server/auth-client";
import { changePassword, createSignUp } from "./auth-service";

jest.mock("@/data/server/auth-client", () => ({
  authClient: { changePassword: jest.fn(), signUp: { email: jest.fn() }, signIn: { email: jest.fn() } },
}));

const LOST = new Error("Network request failed");
const REFUSED = { code: "INVALID_PASSWORD", status: 400 };
const answers = jest.mocked(authClient.changePassword as unknown as () => Promise<object>);
afterEach(() => void answers.mockReset());

const change = () => changePassword({ currentPassword: "old one", newPassword: "new one" });

test("a password change counts as successful if only its response got lost", async () => {
  answers.mockRejectedValueOnce(LOST).mockResolvedValueOnce({ data: { token: null }, error: null });
  await expect(change()).resolves.toBeUndefined();
  expect(answers).toHaveBeenLastCalledWith({ currentPassword: "new one", newPassword: "new one" });
});

test("a change that never arrived fails, and a refusal isn't checked again", async () => {
  answers.mockRejectedValueOnce(LOST).mockResolvedValueOnce({ data: null, error: REFUSED });
  await expect(change()).rejects.toBe(LOST);
  answers.mockReset().mockResolvedValueOnce({ data: null, error: REFUSED });
  await expect(change()).rejects.toBe(REFUSED);
  expect(answers).toHaveBeenCalledTimes(1);
});

test("after a lost response the next change also tries the unconfirmed password as the current one", async () => {
  const done = { data: { token: null }, error: null };
  answers.mockRejectedValueOnce(LOST).mockRejectedValueOnce(LOST);
  await expect(change()).rejects.toBe(LOST);
  answers.mockResolvedValueOnce({ data: null, error: REFUSED }).mockResolvedValueOnce(done);
  await changePassword({ currentPassword: "old one", newPassword: "a newer one" });
  expect(answers).toHaveBeenLastCalledWith({ currentPassword: "new one", newPassword: "a newer one" });
});

describe("registration with a taken address", () => {
  const TAKEN = { message: "User already exists. Use another email.", status: 422 };
  const WRONG = { code: "INVALID_EMAIL_OR_PASSWORD", status: 401 };
  const form = { name: "Nina", identifier: "", email: " Nina@example.com", password: "a good password" };
  const signUps = jest.mocked(authClient.signUp.email as unknown as () => Promise<object>);
  const signIns = jest.mocked(authClient.signIn.email as unknown as () => Promise<object>);
  const refused = (error: object) => Promise.resolve({ data: null, error });
  const accepted = (data: object = {}) => Promise.resolve({ data, error: null });
  beforeEach(() => {
    signUps.mockReset().mockRejectedValueOnce(LOST).mockReturnValue(refused(TAKEN));
    signIns.mockReset();
  });

  test("signs in to the account that an earlier try has created, even if responses keep getting lost", async () => {
    const signUp = createSignUp();
    await expect(signUp(form)).rejects.toBe(LOST);
    signIns.mockRejectedValueOnce(LOST).mockReturnValueOnce(accepted());
    await expect(signUp(form)).rejects.toBe(LOST);
    await expect(signUp(form)).resolves.toBe(true);
    expect(signIns).toHaveBeenCalledWith({ email: "nina@example.com", password: "a good password" });
    // A later step has failed. The retry finds the account, which may still be an older one.
    await expect(signUp(form)).resolves.toBe(true);
    expect(signUps).toHaveBeenCalledTimes(3);
  });

  test.each([
    ["somebody else's account", () => refused(WRONG)],
    ["an account with a second factor", () => accepted({ twoFactorRedirect: true })],
  ])("%s is refused, without another attempt to sign in", async (_name, answer) => {
    const signUp = createSignUp();
    await expect(signUp(form)).rejects.toBe(LOST);
    signIns.mockReturnValue(answer());
    await expect(signUp(form)).rejects.toBe(TAKEN);
    await expect(signUp(form)).rejects.toBe(TAKEN);
    expect(signIns).toHaveBeenCalledTimes(1);
  });

  test("refuses at once if no response to a try with this password got lost", async () => {
    const signUp = createSignUp();
    await expect(signUp(form)).rejects.toBe(LOST);
    await expect(signUp({ ...form, password: "another one" })).rejects.toBe(TAKEN);
    await expect(createSignUp()(form)).rejects.toBe(TAKEN);
    expect(signIns).not.toHaveBeenCalled();
  });
});
