import { renderHook, waitFor } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { useSaUsers } from "@/hooks/staff/superadmin";
import { withCache } from "../../../../test/with-cache";
import { useAccountSaving } from "./use-account-saving";

test("a new account's profile is saved without waiting for the refetched lists", async () => {
  let isMade = false;
  jest
    .spyOn(api, "get")
    .mockImplementation((() =>
      isMade ? new Promise(() => undefined) : Promise.resolve({ data: [], total: 0 })) as never);
  jest.spyOn(api, "post").mockImplementation((async () => {
    isMade = true;
    return { data: { id: "new" } };
  }) as never);
  const patch = jest.spyOn(api, "patch").mockResolvedValue({});
  const { result } = renderHook(() => ({ list: useSaUsers(), accounts: useAccountSaving() }), withCache());
  await waitFor(() => expect(api.get).toHaveBeenCalled());
  const account = { name: "Nora", email: "nora@example.com", password: "long enough", role: "coach" };
  void result.current.accounts.make(account, { specialization: "Strength" });
  await waitFor(() =>
    expect(patch.mock.calls.map(([path, body]) => [path, body])).toEqual([
      ["/superadmin/users/new", { specialization: "Strength" }],
    ]),
  );
});
