import { act, renderHook } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { queryKeys } from "@/data/server/query-keys";
import { RequestError } from "@/data/server/request-error";
import { withCache } from "../../test/with-cache";
import { useBookSession, useRescheduleSession } from "./appointments";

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
