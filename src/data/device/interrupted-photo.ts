import { now } from "@/platform/clock";
import { type PickedImage, photoLeftSince } from "@/platform/photo-picker";
import { serially } from "@/platform/serially";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";

// Phones with little memory end the app behind the system's camera. They keep the picture, but not whose it was.

const KEY = "korvane.photoBeingTaken";

type LeftPhoto = Pick<PickedImage, "uri">;

interface BeingTaken {
  /** The person's id. */
  by: string;
  /** When the camera was asked for. */
  at: number;
  /** What it has left since. */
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

/** Takes a photo of which the next start still knows whose it is. */
export async function takeFor<Photo>(userId: string, take: () => Promise<Photo>): Promise<Photo> {
  write({ by: userId, at: now() });
  try {
    return await take();
  } finally {
    write(null);
  }
}

/** Fetches a photo that the last run of the app could not wait for. */
export const keepInterruptedPhoto = (): Promise<void> =>
  serially("interrupted-photo", async () => {
    const taken = read();
    if (!taken || taken.photo) return;
    const photo = photoLeftSince(taken.at);
    // Without one nobody waits any longer: it would be the next picture that is taken for something else.
    write(photo && { ...taken, photo });
  });

/** The photo that this person had just taken when the app ended. It is given once. */
export async function interruptedPhotoOf(userId: string): Promise<LeftPhoto | null> {
  await keepInterruptedPhoto();
  const taken = read();
  if (taken?.by !== userId) return null;
  write(null);
  return taken.photo ?? null;
}
