import { authClient } from "@/data/server/auth-client";
import { changePassword } from "./auth-service";

jest.mock("@/data/server/auth-client", () => ({ authClient: { changePassword: jest.fn() } }));

const LOST = new Error("Network request failed");
const REFUSED = { code: "INVALID_PASSWORD", status: 400 };
const answers = jest.mocked(authClient.changePassword as unknown as () => Promise<object>);
afterEach(() => void answers.mockReset());

const change = () => changePassword({ currentPassword: "old one", newPassword: "new one" });

test("a password that was changed before the answer got lost is changed", async () => {
  answers.mockRejectedValueOnce(LOST).mockResolvedValueOnce({ data: { token: null }, error: null });
  await expect(change()).resolves.toBeUndefined();
  expect(answers).toHaveBeenLastCalledWith({ currentPassword: "new one", newPassword: "new one" });
});

test("one that never arrived stays, and a refusal is asked about no further", async () => {
  answers.mockRejectedValueOnce(LOST).mockResolvedValueOnce({ data: null, error: REFUSED });
  await expect(change()).rejects.toBe(LOST);
  answers.mockReset().mockResolvedValueOnce({ data: null, error: REFUSED });
  await expect(change()).rejects.toBe(REFUSED);
  expect(answers).toHaveBeenCalledTimes(1);
});

test("after a lost change the next try also starts from its new password", async () => {
  const done = { data: { token: null }, error: null };
  answers.mockRejectedValueOnce(LOST).mockRejectedValueOnce(LOST);
  await expect(change()).rejects.toBe(LOST);
  answers.mockResolvedValueOnce({ data: null, error: REFUSED }).mockResolvedValueOnce(done);
  await changePassword({ currentPassword: "old one", newPassword: "a newer one" });
  expect(answers).toHaveBeenLastCalledWith({ currentPassword: "new one", newPassword: "a newer one" });
});
