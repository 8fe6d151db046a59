import { writeLocalDataOwner } from "./data-owner";
import { compressImageToDataUrl } from "./image-compression";
import {
  getPendingPhotoBlob,
  getPendingPhotoPreviews,
  hasPicture,
  listPendingProgressPhotos,
  removePendingPhotoBlob,
  savePendingPhotoBlob,
  setPendingPhotoLocalOnly,
} from "./pending-photos";

jest.mock("./image-compression");
const compress = jest.mocked(compressImageToDataUrl);

test("previews are created once and deleted with their photo, and an unreadable photo doesn't block others", async () => {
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

test("a photo is recognised by its picture, whichever of the two was compressed", async () => {
  writeLocalDataOwner("eve");
  compress.mockImplementation(async (photo) => `data:image/jpeg;base64,small${String(photo).slice(-4)}`);
  const whole = await savePendingPhotoBlob("data:image/png;base64,AAAA");
  const small = await savePendingPhotoBlob("data:image/jpeg;base64,smallAAAA");
  const pictures = ["png;base64,AAAA", "jpeg;base64,AAAA", "jpeg;base64,smallAAAA", "png;base64,BBBB"];
  const known = (id: string) =>
    Promise.all(pictures.map((picture) => hasPicture(id, `data:image/${picture}`)));
  expect(await known(whole)).toEqual([true, true, true, false]);
  expect(await known(small)).toEqual([true, false, true, false]);
});

test("race: a photo that is deleted during a change stays deleted", async () => {
  writeLocalDataOwner("ann");
  const id = await savePendingPhotoBlob("aGk=", { angle: "front" });
  await Promise.all([setPendingPhotoLocalOnly(id, true), removePendingPhotoBlob(id)]);
  expect([await getPendingPhotoBlob(id), await listPendingProgressPhotos()]).toEqual([null, []]);
});
