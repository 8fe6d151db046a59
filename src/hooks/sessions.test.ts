import { act, renderHook, waitFor } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { RequestError } from "@/data/server/request-error";
import { withCache } from "../../test/with-cache";
import { useBookSession, useCoachCalendar, useRescheduleSession } from "./sessions";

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

test("what was cancelled shows as cancelled, though the answer got lost", async () => {
  const stored = { ...SESSION, id: "s1", status: "scheduled" };
  jest.spyOn(api, "get").mockImplementation(async () => ({ data: [{ ...stored }] }));
  jest.spyOn(api, "put").mockImplementation(async () => {
    stored.status = "cancelled";
    throw new TypeError("Network request failed");
  });
  const { result } = renderHook(
    () => ({ calendar: useCoachCalendar("sara"), change: useRescheduleSession() }),
    withCache(),
  );
  const shows = (status: string) =>
    waitFor(() => expect(result.current.calendar.data).toMatchObject({ data: [{ status }] }));
  await shows("scheduled");
  act(() => result.current.change.mutate({ id: "s1", status: "cancelled" }));
  await shows("cancelled");
});
