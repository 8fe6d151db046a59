import { act, render, waitFor } from "@testing-library/react-native";
import { isLocalStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { runDataJob } from "@/hooks/storage/data-jobs";
import { resumeStorageMove } from "@/hooks/storage/storage-switch";
import { writeDeviceItem } from "@/platform/storage/device-storage";
import { withQueue } from "../../test/with-queue";
import { SessionClaim } from "./SessionClaim";

jest.mock("@/hooks/storage/storage-switch", () => ({
  ...jest.requireActual("@/hooks/storage/storage-switch"),
  resumeStorageMove: jest.fn(async () => undefined),
}));

const phone = withQueue();

test("only a user record that was read in this run says where the data live", async () => {
  // The data were moved to the server after this user was cached.
  const copy = { id: phone.owner, role: "client", dataStorageMode: "local" } as const;
  rememberStorageMode("server");
  const { rerender } = render(<SessionClaim user={copy} isConfirmed={false} />, phone);
  await waitFor(() => expect(resumeStorageMove).toHaveBeenCalledTimes(1));
  expect(isLocalStorageMode()).toBe(false);
  rerender(<SessionClaim user={copy} isConfirmed />);
  await waitFor(() => expect(isLocalStorageMode()).toBe(true));
});

test("a move that breaks off in this run is repeated, at growing intervals", async () => {
  const user = { id: phone.owner, role: "client", dataStorageMode: "server" } as const;
  const resume = jest.mocked(resumeStorageMove).mockClear();
  render(<SessionClaim user={user} isConfirmed />, phone);
  await waitFor(() => expect(resume).toHaveBeenCalledTimes(1));
  jest.useFakeTimers();
  const note = `korvane.storageMove.${phone.owner}`;
  await act(() =>
    runDataJob("move", async () => void writeDeviceItem(note, JSON.stringify({ to: "local" }))),
  );
  const after = async (seconds: number) => {
    await act(() => jest.advanceTimersByTimeAsync(seconds * 1000));
    return resume.mock.calls.length;
  };
  expect([await after(11), await after(11), await after(10)]).toEqual([2, 2, 3]);
  jest.useRealTimers();
  writeDeviceItem(note, null);
});
