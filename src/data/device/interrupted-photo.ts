import { now } from "@/platform/clock";
import { deletePictureCopies } from "@/platform/files/left-files";
import { type PickedImage, recoverPhotoSince } from "@/platform/pictures/photo-picker";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { serially } from "../serially";

// On phones with little memory, the system kills the app behind the camera. It keeps the picture, but not who took it.

const KEY = "korvane.photoBeingTaken";

type LeftPhoto = Pick<PickedImage, "uri">;

interface BeingTaken {
  /** The person's id. */
  by: string;
  /** When the camera was asked for. */
  at: number;
  /** The picture found since. */
  photo?: LeftPhoto;
}

const write = (taken: BeingTaken | null): void => void writeDeviceItem(KEY, taken && JSON.stringify(taken));

function read(): BeingTaken | null {
  try {
    return JSON.parse(readDeviceItem(KEY) ?? "null");
  } catch {
    return null;
  }
}

/** Takes a photo, and stores for whom, in case the app is killed meanwhile. */
export async function takePhotoFor<Photo>(userId: string, take: () => Promise<Photo>): Promise<Photo> {
  write({ by: userId, at: now() });
  try {
    return await take();
  } finally {
    write(null);
  }
}

/** Looks for the photo that was being taken when the app was killed. */
export const keepInterruptedPhoto = (): Promise<void> =>
  serially("interrupted-photo", async () => {
    const taken = read();
    if (!taken || taken.photo) return;
    const photo = recoverPhotoSince(taken.at);
    // If there is none, stop looking: the next picture would be of something else.
    write(photo && { ...taken, photo });
  });

/** Deletes what is left of all pictures that were picked or taken, except for the interrupted photo. */
export function forgetTakenPictures(): void {
  const taken = read();
  // A session may end while the camera is open. Its picture isn't known yet, so the next start deletes the others.
  if (!taken || taken.photo) deletePictureCopies(taken?.photo?.uri);
}

/** Gives up the interrupted photo of a deleted account. */
export function forgetInterruptedPhotoOf(userId: string): void {
  if (read()?.by === userId) write(null);
}

/** The photo that this person was taking when the app was killed. Returned only once. */
export async function interruptedPhotoOf(userId: string): Promise<LeftPhoto | null> {
  await keepInterruptedPhoto();
  const taken = read();
  if (taken?.by !== userId) return null;
  write(null);
  return taken.photo ?? null;
}
