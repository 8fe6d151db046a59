import { act, render } from "@testing-library/react-native";
import { AppState } from "react-native";
import { applyUpdate, downloadUpdate } from "@/platform/lifecycle/app-updates";
import { blockRestart } from "@/platform/lifecycle/restart-block";
import { AppAutoUpdate } from "./AppAutoUpdate";

jest.mock("@/platform/lifecycle/app-updates", () => ({
  updatesEnabled: () => true,
  downloadUpdate: jest.fn(),
  applyUpdate: jest.fn(),
}));

const download = jest.mocked(downloadUpdate);
const listen = jest.spyOn(AppState, "addEventListener");

jest.useFakeTimers();

test("an update is downloaded once, and applied on a return to the app when nothing blocks the restart", async () => {
  const comeBack = async () => {
    const [, changed] = listen.mock.lastCall!;
    await act(async () => {
      changed("active");
      await jest.advanceTimersByTimeAsync(500);
    });
  };
  // At first there is no new update.
  download.mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  render(<AppAutoUpdate />);
  await comeBack();
  expect(download).toHaveBeenCalledTimes(2);
  expect(applyUpdate).not.toHaveBeenCalled();

  const close = blockRestart();
  await comeBack();
  expect(applyUpdate).not.toHaveBeenCalled();
  close();
  await comeBack();
  expect(applyUpdate).toHaveBeenCalledTimes(1);
  expect(download).toHaveBeenCalledTimes(2);
});
