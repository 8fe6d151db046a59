import { writeLocalDataOwner } from "./data-owner";
import { compressImageToDataUrl } from "./image-compression";
import {
  getPendingPhotoBlob,
  getPendingPhotoPreviews,
  listPendingProgressPhotos,
  removePendingPhotoBlob,
  savePendingPhotoBlob,
  setPendingPhotoLocalOnly,
} from "./pending-photos";

jest.mock("./image-compression");
const compress = jest.mocked(compressImageToDataUrl);

test("previews are made once, go with their photo, and a photo that can't be read holds up no other", async () => {
  writeLocalDataOwner("mia");
  compress.mockImplementation(async (photo) => {
    if (String(photo).endsWith("bad")) throw new Error("No picture");
    return `small ${photo}`;
  });
  const [good, bad, gone] = [
    await savePendingPhotoBlob("data:good"),
    await savePendingPhotoBlob("data:bad"),
    await savePendingPhotoBlob("data:gone"),
  ];
  await removePendingPhotoBlob(gone);
  compress.mockClear();
  expect(await getPendingPhotoPreviews([bad, good, gone])).toEqual({ [good]: "small data:good" });
  expect(compress.mock.calls.map(([photo]) => photo)).toEqual(["data:bad"]);
  writeLocalDataOwner("bob");
  expect(await getPendingPhotoPreviews([good])).toEqual({});
});

test("a photo that is deleted while it changes stays deleted", async () => {
  writeLocalDataOwner("ann");
  const id = await savePendingPhotoBlob("aGk=", { angle: "front" });
  await Promise.all([setPendingPhotoLocalOnly(id, true), removePendingPhotoBlob(id)]);
  expect([await getPendingPhotoBlob(id), await listPendingProgressPhotos()]).toEqual([null, []]);
});
