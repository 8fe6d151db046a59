import { act, renderHook } from "@testing-library/react-native";
import { Camera } from "expo-camera";
import { useCameraPermission } from "./camera";

jest.mock("expo-camera", () => ({
  Camera: { getCameraPermissionsAsync: jest.fn(), requestCameraPermissionsAsync: jest.fn() },
}));
const read = jest.mocked(Camera.getCameraPermissionsAsync);
const ask = jest.mocked(Camera.requestCameraPermissionsAsync);
const REFUSED = { granted: false, canAskAgain: true } as never;

test("after a refusal, the permission is requested once at each opening, and again by the button", async () => {
  read.mockResolvedValue(REFUSED);
  ask.mockResolvedValue(REFUSED);
  const { result, rerender } = renderHook(({ isOpen }: { isOpen: boolean }) => useCameraPermission(isOpen), {
    initialProps: { isOpen: false },
  });
  const turn = (isOpen: boolean) => act(async () => rerender({ isOpen }));
  expect([result.current.permission, read.mock.calls.length]).toEqual([null, 0]);
  await turn(true);
  await turn(true);
  expect([result.current.permission, ask.mock.calls.length]).toEqual([REFUSED, 1]);
  await turn(false);
  await turn(true);
  expect(ask).toHaveBeenCalledTimes(2);
  ask.mockResolvedValue({ granted: true, canAskAgain: true } as never);
  await act(() => result.current.ask());
  expect(result.current.permission?.granted).toBe(true);
});
