import { render, screen } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { savePendingPhotoBlob } from "@/data/device/pending-photos";
import { type DataStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { ProgressPhotosSection } from "./ProgressPhotosSection";

afterEach(() => rememberStorageMode("server"));

test.each<[DataStorageMode, boolean]>([
  ["local", true],
  ["server", false],
])(
  "with an older photo on the phone and new ones stored on: %s, a note says that photos stay here: %s",
  async (mode, says) => {
    writeLocalDataOwner("mia");
    await savePendingPhotoBlob("aGk=", { angle: "front", localOnly: true });
    rememberStorageMode(mode);
    render(
      <InApp>
        <ProgressPhotosSection measurements={[]} clientId="mia" />
      </InApp>,
      withCache(),
    );
    await screen.findByText("Log measurement");
    expect(screen.queryAllByText(/Photos stay on this device/)).toHaveLength(says ? 1 : 0);
  },
);
