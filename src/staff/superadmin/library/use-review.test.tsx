import { act, renderHook } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/provider";
import { useReview } from "./use-review";

test("a second tap doesn't decide on the row that has come up, and a later one does", async () => {
  jest.useFakeTimers();
  const setStatus = jest.fn(async () => undefined);
  const { result } = renderHook(() => useReview(setStatus), { wrapper: I18nProvider });
  const decided = () => setStatus.mock.calls.flat();
  await act(async () => result.current.approve("soup"));
  await act(async () => result.current.approve("porridge"));
  await act(async () => result.current.reject("porridge"));
  expect(decided()).toEqual([{ id: "soup", status: "approved" }]);
  act(() => jest.advanceTimersByTime(1200));
  await act(async () => result.current.reject("porridge"));
  expect(decided()).toHaveLength(2);

  // The phone's clock may be set back meanwhile.
  act(() => jest.advanceTimersByTime(1200));
  jest.setSystemTime(Date.now() - 3_600_000);
  await act(async () => result.current.approve("stew"));
  expect(decided()).toHaveLength(3);
});
