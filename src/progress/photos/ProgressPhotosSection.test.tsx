import { fireEvent, render, screen } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { savePendingPhotoBlob } from "@/data/device/pending-photos";
import { type DataStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { PhotoGrid } from "./PhotoGrid";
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

test("the oldest photos can be opened, too", async () => {
  const measurements = Array.from({ length: 30 }, (_, age) => ({
    id: `${age}`,
    sourceIds: [],
    date: `2026-05-${30 - age}T12:00:00.000Z`,
    photos: [{ id: `photo-${age}`, url: `/media/${age}.jpg`, angle: "front" }],
  }));
  render(
    <InApp>
      <ProgressPhotosSection measurements={measurements} clientId="mia" />
    </InApp>,
    withCache(),
  );
  const grid = () => screen.UNSAFE_getByType(PhotoGrid).props.photos.map(({ id }: { id: string }) => id);
  expect(grid()).toHaveLength(12);
  fireEvent.press(screen.getByRole("button", { name: "Show more" }));
  expect(grid()).toHaveLength(24);
  fireEvent.press(screen.getByRole("button", { name: "Show more" }));
  expect(grid().at(-1)).toContain("photo-29");
  expect(screen.queryByText("Show more")).toBeNull();
});
