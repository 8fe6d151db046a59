import { act, renderHook } from "@testing-library/react-native";
import { failureCode } from "@/data/device/failure-kinds";
import { api } from "@/data/server/api";
import { authClient } from "@/data/server/auth-client";
import { sessions } from "@/data/server/endpoints/sessions";
import { queryKeys } from "@/data/server/query-keys";
import { RequestError } from "@/data/server/request-error";
import { asArray } from "@/domain/replies";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { runningPlatform } from "../../test/running-platform";
import { withCache } from "../../test/with-cache";
import { useBookSession, useRescheduleSession } from "./appointments";

const platform = runningPlatform();

test("after a lost answer clients have the appointments that their coach means, and no other", async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "sara", password });
  const coachId = (await authClient.getSession()).data?.user.id ?? "";
  const { wrapper } = withCache();
  /** A form that stays mounted until its appointment is saved. */
  const form = () => {
    const { result, unmount } = renderHook(() => useBookSession(), { wrapper });
    return async (hour: number, clientId: string, ...lost: string[]) => {
      for (const method of lost)
        await platform.control.fault({ method, path: "/sessions", drop: "response" });
      const scheduledAt = `2030-06-04T${hour}:00:00.000Z`;
      const session = { coachId, clientId, scheduledAt, sessionType: "follow_up", duration: 30 };
      let failure: unknown;
      await act(async () => {
        failure = await result.current.mutateAsync(session).then(() => null, failureCode);
        await platform.control.clearFaults();
      });
      if (lost.length === 0) unmount();
      return failure;
    };
  };
  const booked = async () =>
    asArray(await sessions.list({ coachId, limit: 500 })).flatMap(({ scheduledAt, status, clientId }) =>
      scheduledAt?.startsWith("2030-06-04") ? `${scheduledAt.slice(11, 13)} ${clientId} ${status}` : [],
    );

  const first = form();
  expect(await first(10, "user-jonas", "POST", "GET")).toBe("OFFLINE");
  expect(await first(11, "user-jonas")).toBeNull();
  expect(await booked()).toEqual(["11 user-jonas scheduled"]);

  const second = form();
  await second(12, "user-jonas", "POST", "GET");
  expect(await second(12, "client-luis")).toBeNull();
  expect((await booked()).sort()).toEqual([
    "11 user-jonas scheduled",
    "12 client-luis scheduled",
    "12 user-jonas cancelled",
  ]);
  expect(await form()(11, "client-luis")).toBe("SLOT_TAKEN");

  expect(await form()(13, "user-jonas", "POST", "GET")).toBe("OFFLINE");
  expect(await form()(13, "user-jonas")).toBeNull();
});

const SESSION = {
  coachId: "sara",
  clientId: "mia",
  scheduledAt: "2026-03-30T08:00:00.000Z",
  sessionType: "follow_up",
  duration: 30,
};

test.each([
  ["by the session itself counts as booked", { ...SESSION, id: "s1" }, "s1"],
  ["by another client is taken", { ...SESSION, id: "s1", clientId: "noah" }, "SLOT_TAKEN"],
  [
    "by what was cancelled is taken by somebody else",
    { ...SESSION, id: "s1", status: "cancelled" },
    "SLOT_TAKEN",
  ],
])("a time that is taken %s", async (_, known, outcome) => {
  jest.spyOn(api, "post").mockRejectedValue(new RequestError("Taken", { status: 409, code: "SLOT_TAKEN" }));
  jest.spyOn(api, "get").mockResolvedValue({ data: [known] });
  const { result } = renderHook(() => useBookSession(), withCache());
  let got: unknown;
  await act(async () => {
    got = await result.current.mutateAsync(SESSION).catch((error) => error);
  });
  expect(got).toMatchObject(outcome === "s1" ? { id: "s1" } : { code: outcome });
});

test("an appointment is read again when nobody knows whether it was cancelled", async () => {
  jest.spyOn(api, "put").mockRejectedValue(new TypeError("Network request failed"));
  const { client, wrapper } = withCache();
  const calendar = queryKeys.sessionsList({ coachId: "sara" });
  client.setQueryData(calendar, []);
  const { result } = renderHook(() => useRescheduleSession(), { wrapper });
  await act(async () => {
    await result.current.mutateAsync({ id: "s1", status: "cancelled" }).catch(() => undefined);
  });
  expect(client.getQueryState(calendar)?.isInvalidated).toBe(true);
});
