import { writeLocalDataOwner } from "./data-owner";
import {
  getPendingPhotoBlob,
  listPendingProgressPhotos,
  removePendingPhotoBlob,
  savePendingPhotoBlob,
  setPendingPhotoLocalOnly,
} from "./pending-photos";

test("a photo that is deleted while it changes stays deleted", async () => {
  writeLocalDataOwner("ann");
  const id = await savePendingPhotoBlob("aGk=", { angle: "front" });
  await Promise.all([setPendingPhotoLocalOnly(id, true), removePendingPhotoBlob(id)]);
  expect([await getPendingPhotoBlob(id), await listPendingProgressPhotos()]).toEqual([null, []]);
});
