import { act, renderHook } from "@testing-library/react-native";
import { outboxCount } from "@/data/device/outbox";
import type { Measurement } from "@/domain/day/records";
import { isQueued, isSavedOffline } from "@/sync/queued-write-result";
import { flushOutbox } from "@/sync/sending/sender";
import { withQueue } from "../../../test/with-queue";
import { measurementRepository, useAddMeasurement, useUpdateMeasurement } from "./measurements";

const mockStored: Measurement[] = [];
let mockRefusal: Error | null = null;
jest.mock("@/data/server/endpoints/body", () => ({
  body: {
    measurements: async () => {
      if (mockRefusal) throw mockRefusal;
      return { data: mockStored };
    },
    addMeasurement: async (sent: Measurement) => {
      if (mockRefusal) throw mockRefusal;
      const stored = { ...sent, id: "m1" };
      mockStored.push(stored);
      return { data: stored };
    },
    updateMeasurement: async ({ id, weight }: Measurement) => {
      const stored = mockStored.find((one) => one.id === id);
      return { data: Object.assign(stored ?? {}, { weight }) };
    },
  },
}));

const phone = withQueue();

test("a weight entered for a past day doesn't become the latest one", async () => {
  const key = ["clients", "progress", "jonas"];
  const latest = { id: "m0", date: "2026-05-08", weight: 81 };
  phone.client.setQueryData(key, { summary: { latestWeight: 81 }, measurements: [latest] });
  const { result } = renderHook(() => useAddMeasurement(), phone);
  phone.setOnline(false);
  await act(() => result.current.mutateAsync({ clientId: "jonas", date: "2026-05-01", weight: 84 }));
  expect(phone.client.getQueryData(key)).toMatchObject({
    summary: { latestWeight: 81 },
    measurements: [{ weight: 84 }, latest],
  });
});

test("a weight for a client who has left is refused, not saved offline", async () => {
  mockRefusal = Object.assign(new Error("This coaching has ended"), { status: 403 });
  const weight = { clientId: "jonas", date: "2026-05-01", weight: 84 };
  await expect(measurementRepository.addMeasurement(weight)).rejects.toThrow("This coaching has ended");
  expect(await outboxCount()).toBe(0);
  mockRefusal = null;
});

test("a weight logged and corrected offline shows at once, and is stored as corrected", async () => {
  const key = ["clients", "progress", phone.owner];
  phone.client.setQueryData(key, { summary: { latestWeight: 72 }, measurements: [] });
  const { result } = renderHook(() => ({ add: useAddMeasurement(), correct: useUpdateMeasurement() }), phone);

  phone.setOnline(false);
  const answer = await act(() => result.current.add.mutateAsync({ date: "2026-05-01", weight: 80 }));
  expect(isSavedOffline(answer)).toBe(true);
  expect(phone.client.getQueryData(key)).toMatchObject({ summary: { latestWeight: 80 } });
  const id = isQueued(answer) ? answer.outboxEntryId : "";
  await act(() => result.current.correct.mutateAsync({ id, weight: 70 }));
  expect([await outboxCount(), mockStored]).toEqual([2, []]);

  phone.setOnline(true);
  await act(() => flushOutbox());
  expect([await outboxCount(), mockStored]).toMatchObject([0, [{ id: "m1", weight: 70 }]]);
});
