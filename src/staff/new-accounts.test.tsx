import { act, renderHook } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { queryKeys } from "@/data/server/query-keys";
import { useCreateCoachClient } from "@/hooks/staff/coach-clients";
import { useCreateCompanyClient, useCreateCompanyCoach } from "@/hooks/staff/company";
import { FIRST_PAGE } from "@/hooks/staff/long-list";
import * as signals from "@/platform/lifecycle/device-signals";
import { COMPANY_ID, DEMO_PASSWORD } from "../../dev-platform/demo/accounts";
import { createVisitor } from "../../dev-platform/visitor";
import { runningPlatform } from "../../test/running-platform";
import { withCache } from "../../test/with-cache";
import { type NewAccount, useAccountSaving } from "./superadmin/people/use-account-saving";

const platform = runningPlatform();
beforeEach(() => platform.control.reset());

type Save = (account: Omit<NewAccount, "role">) => Promise<unknown>;

function useSaveOfSuperadmin(): Save {
  const { make } = useAccountSaving();
  return (account) => make({ ...account, role: "coach" }, { bio: "New here." });
}

/** By the kind of new account: who adds it (`by`), and an account that exists already (`taken`). */
const FORMS = {
  "a company's coach": {
    by: "daniel",
    taken: "sara",
    list: "/company/coaches",
    key: [...queryKeys.companyCoachesAll, "whole"],
    useSave: (): Save => useCreateCompanyCoach().mutateAsync,
  },
  "a company's client": {
    by: "daniel",
    taken: "jonas",
    list: `/companies/${COMPANY_ID}/clients`,
    key: [...queryKeys.companyClientsAll, COMPANY_ID, "whole"],
    useSave: (): Save => useCreateCompanyClient(COMPANY_ID).mutateAsync,
  },
  "a coach's client": {
    by: "sara",
    taken: "jonas",
    list: "/coach/clients-overview",
    key: queryKeys.coachClientsOverview,
    useSave: (): Save => useCreateCoachClient().mutateAsync,
  },
  "the superadmin's coach": {
    by: "alex",
    taken: "sara",
    list: "/superadmin/users",
    key: [...queryKeys.saUsersAll, "whole"],
    useSave: useSaveOfSuperadmin,
  },
};

describe.each(Object.entries(FORMS))("%s", (_, { by, taken, list, key, useSave }) => {
  const email = `${taken}@example.com`;
  const refusal = `${email} belongs to an account already`;

  /** The form stays open for all tries. Its cached list is an hour old and lacks everyone added since. */
  async function openForm() {
    await authClient.signIn.username({ username: by, password: DEMO_PASSWORD });
    const { client, wrapper } = withCache();
    client.setQueryData(key, { data: [] }, { updatedAt: Date.now() - 3_600_000 });
    // The cache behind the form has only the first page of a long list.
    client.setQueryData([...key.slice(0, -1), FIRST_PAGE], { data: [], total: 300 });
    const { result } = renderHook(useSave, { wrapper });
    const save = async (address: string, password: string) => {
      let outcome = "";
      await act(async () => {
        const saving = result.current({ name: "Nina Aalto", email: address, password });
        outcome = await saving.then(
          () => "saved",
          (error: Error) => error.message,
        );
      });
      return outcome;
    };
    return { save, isListReadAnew: () => client.getQueryState(key)?.isInvalidated };
  }
  const signsIn = async (address: string, password: string) =>
    (await createVisitor(platform).signIn(address, password)).status === 200;

  test("an existing account keeps its password", async () => {
    const { save } = await openForm();
    await platform.control.fault({ path: "/*", drop: "request" });
    expect(await save(email, "First-1-word")).not.toBe("saved");
    await platform.control.clearFaults();
    expect(await save(email, "Another-1-word")).toBe(refusal);
    expect(await save(email, "Another-1-word")).toBe(refusal);
    expect(await signsIn(email, DEMO_PASSWORD)).toBe(true);
  });

  test("a refusal is shown even if the list arrives late or not at all", async () => {
    const { save, isListReadAnew } = await openForm();
    await platform.control.fault({ method: "GET", path: list, delay: 1100, times: 1 });
    expect(await save(email, "Another-1-word")).toBe(refusal);
    // The list is refetched, as the refused address may belong to the account that this form has just created.
    expect(isListReadAnew()).toBe(true);
    await platform.control.fault({ method: "GET", path: list, status: 500 });
    expect(await save(email, "Another-1-word")).toBe(refusal);
    expect(await save("nina@example.com", "Another-1-word")).toBe("saved");
    expect(await signsIn(email, DEMO_PASSWORD)).toBe(true);
  });

  test("after a lost response a retry creates no second account, and sets the password typed last", async () => {
    const { save } = await openForm();
    await platform.control.fault({ method: "POST", path: "/*", drop: "response", times: 1 });
    // The list's response before the POST comes too late, and later ones never.
    await platform.control.fault({ method: "GET", path: list, delay: 1100, times: 1 });
    await platform.control.fault({ method: "GET", path: list, drop: "request" });
    expect(await save("nina@example.com", "First-1-word")).not.toBe("saved");
    await platform.control.clearFaults();
    expect(await save("nina@example.com", "Another-1-word")).toBe("saved");
    expect(await signsIn("nina@example.com", "Another-1-word")).toBe(true);
  });
});

test("an account that a coach has added while the owner was offline keeps the coach's password", async () => {
  const sara = createVisitor(platform);
  await sara.signIn("sara");
  await authClient.signIn.username({ username: "daniel", password: DEMO_PASSWORD });
  const { client, wrapper } = withCache();
  client.setQueryData([...queryKeys.companyClientsAll, COMPANY_ID, "whole"], { data: [] });
  const { result } = renderHook(() => useCreateCompanyClient(COMPANY_ID), { wrapper });
  const nina = { name: "Nina Aalto", email: "nina@example.com", password: "First-1-word" };
  const online = jest.spyOn(signals, "isDeviceOnline").mockReturnValue(false);
  await platform.control.fault({ path: "/*", drop: "request" });
  await act(() => expect(result.current.mutateAsync(nina)).rejects.toThrow());
  await platform.control.clearFaults();
  online.mockRestore();

  await sara.post("/clients", { ...nina, password: "Of-1-coach" });
  const again = { ...nina, password: "Another-1-word" };
  await act(() => expect(result.current.mutateAsync(again)).rejects.toThrow("belongs to an account already"));
  expect((await sara.signIn(nina.email, "Of-1-coach")).status).toBe(200);
});
