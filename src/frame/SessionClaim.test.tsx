import { render, waitFor } from "@testing-library/react-native";
import { isLocalStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { resumeStorageMove } from "@/hooks/storage-switch";
import { withQueue } from "../../test/with-queue";
import { SessionClaim } from "./SessionClaim";

jest.mock("@/hooks/storage-switch", () => ({ resumeStorageMove: jest.fn(async () => undefined) }));

const phone = withQueue();

test("only a user record that was read in this run says where the data live", async () => {
  // The data have moved to the server since the copy was saved.
  const copy = { id: phone.owner, role: "client", dataStorageMode: "local" } as const;
  rememberStorageMode("server");
  const { rerender } = render(<SessionClaim user={copy} isConfirmed={false} />, phone);
  await waitFor(() => expect(resumeStorageMove).toHaveBeenCalledTimes(1));
  expect(isLocalStorageMode()).toBe(false);
  rerender(<SessionClaim user={copy} isConfirmed />);
  await waitFor(() => expect(isLocalStorageMode()).toBe(true));
});
