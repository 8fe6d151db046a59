import { act, renderHook, waitFor } from "@testing-library/react-native";
import { listOutbox } from "@/data/device/outbox";
import { LOCAL_MODE, rememberStorageMode } from "@/data/device/storage-mode";
import { I18nProvider } from "@/i18n/provider";
import { notice } from "@/platform/notice";
import { today } from "@/platform/today";
import { toast } from "@/ui/notices/toast";
import { withQueue } from "../../../test/with-queue";
import { useLogWeight } from "./use-log-weight";

const mockAdd = jest.fn();
const mockUpdate = jest.fn();
const mockUpsert = jest.fn();
jest.mock("@/data/server/endpoints/body", () => ({
  body: {
    measurements: async () => ({ data: [] }),
    addMeasurement: (sent: object) => mockAdd(sent),
    updateMeasurement: (sent: object) => mockUpdate(sent),
  },
}));
jest.mock("@/data/server/endpoints/nutrition", () => ({
  nutrition: {
    profile: async () => ({ data: { heightCm: 180 } }),
    upsertProfile: (sent: object) => mockUpsert(sent),
  },
}));

const phone = withQueue();
const success = jest.spyOn(toast, "success");
const error = jest.spyOn(toast, "error");
const show = () =>
  renderHook(useLogWeight, {
    wrapper: ({ children }) => (
      <phone.wrapper>
        <I18nProvider>{children}</I18nProvider>
      </phone.wrapper>
    ),
  });

beforeEach(() => {
  for (const notice of [success, error]) notice.mockReset().mockReturnValue("");
  mockAdd.mockReset().mockImplementation(async (sent) => ({ data: { ...sent, id: "first" } }));
  for (const change of [mockUpdate, mockUpsert])
    change.mockReset().mockImplementation(async (sent) => ({ data: sent }));
});

test("a retry after a refused profile update changes the stored measurement instead of adding another", async () => {
  mockUpsert.mockRejectedValueOnce(Object.assign(new Error("Refused"), { status: 400 }));
  const { result } = show();
  await act(() => expect(result.current.mutateAsync(70)).rejects.toThrow("Refused"));
  expect(error).toHaveBeenCalledWith("Couldn't save weight");
  await act(() => result.current.mutateAsync(69.9));
  expect(success.mock.calls).toEqual([["Weight logged"]]);
  expect(mockAdd.mock.calls).toEqual([[{ date: today(), weight: 70 }]]);
  expect(mockUpdate.mock.calls).toEqual([[{ id: "first", weight: 69.9 }]]);
  expect(mockUpsert.mock.calls).toEqual([
    [{ weightKg: 70, heightCm: 180 }],
    [{ weightKg: 69.9, heightCm: 180 }],
  ]);
});

test("the profile update is queued along with the weight, in case the app is closed before that has arrived", async () => {
  let answer = (_: object) => {};
  mockAdd.mockReturnValue(new Promise((settle) => (answer = settle)));
  const { result } = show();
  act(() => result.current.mutate(70));
  await waitFor(() => expect(mockAdd).toHaveBeenCalled());
  // A restart would know only what is stored now.
  const stored = (await listOutbox()).map(({ type }) => type);
  await act(async () => answer({ data: { id: "first" } }));
  expect(stored).toEqual(["body.addMeasurement", "nutrition.upsertProfile"]);
  await waitFor(() => expect(result.current.isSuccess).toBe(true));
});

test("in device-only mode a refused profile update is reported after the success", async () => {
  rememberStorageMode(LOCAL_MODE);
  const refusal = jest.spyOn(notice, "error");
  mockUpsert.mockRejectedValueOnce(Object.assign(new Error("Refused"), { status: 400 }));
  const { result } = show();
  await act(() => result.current.mutateAsync(70));
  await waitFor(() => expect(refusal).toHaveBeenCalledWith("Couldn't save your profile.", expect.anything()));
  const [said = 0] = success.mock.invocationCallOrder;
  expect(said).toBeGreaterThan(0);
  expect(refusal.mock.invocationCallOrder[0]).toBeGreaterThan(said);
});
