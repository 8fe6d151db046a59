import { dayNumber, parseTimestamp, parseWallTime, toIsoDate } from "@/domain/dates";
import { DEFAULT_PHOTO_ANGLE, PHOTO_ANGLES, type PhotoAngle } from "@/domain/day/photo-angles";
import { type DatedPhoto, flattenMeasurementPhotos } from "@/domain/day/progress-series";
import type { Measurement } from "@/domain/day/records";
import type { MeasurementDay } from "@/domain/health/measurement-days";
import { isRecord } from "@/sync/changes/record-ids";
import type { usePendingProgressPhotos } from "./photos";

export type DevicePhoto = NonNullable<ReturnType<typeof usePendingProgressPhotos>["data"]>[number];

/** A progress photo, on the server or on this device. */
export interface ProgressPhotoItem {
  id: string;
  /** Only for a photo on this device: the id to read its picture by. */
  pendingPhotoId?: string;
  /** Empty for a photo on this device. */
  url: string;
  angle: PhotoAngle;
  /** The day of the check-in, or the moment at which it was taken here. */
  date: Date | null;
  /** Orders the photos of a day, on the server and on this device. */
  addedAt?: Date | null;
  local: boolean;
}

type StoredCheckIn = Measurement & Partial<MeasurementDay>;

const angleOf = (angle: string | null | undefined): PhotoAngle =>
  PHOTO_ANGLES.find((known) => known === angle) ?? DEFAULT_PHOTO_ANGLE;

/** The device's photos of this client. A coach's phone may hold those of several. */
export const photosOnDeviceOf = (
  photos: readonly DevicePhoto[] | undefined,
  clientId: string | undefined,
  variant: "client" | "coach",
): DevicePhoto[] =>
  (Array.isArray(photos) ? (photos as DevicePhoto[]) : []).filter((photo) =>
    clientId && photo.clientId ? photo.clientId === clientId : !clientId || variant === "client",
  );

/**
 * The server's photos without those that probably come from an upload not yet confirmed here. Each would be shown
 * twice, and deleting one of the two would delete both.
 */
function withoutDoubles(
  measurements: readonly StoredCheckIn[],
  onDevice: readonly DevicePhoto[],
): DatedPhoto[] {
  const stored = flattenMeasurementPhotos(measurements);
  const doubles = onDevice.map(({ measurementId, angle, sentBeside }) => {
    const isItsOwn = isRecord(measurementId ?? "");
    // Several check-ins of a day are merged into one, and their photos get the id of the newest.
    const day = measurements.find((one) => (one.sourceIds ?? [one.id]).some((id) => isItsOwn({ id })));
    return stored.find(
      (photo) =>
        day &&
        photo.measurementId === day.id &&
        sentBeside?.includes(String(photo.id)) === false &&
        angleOf(photo.angle) === angleOf(angle),
    );
  });
  return stored.filter((photo) => !doubles.includes(photo));
}

/** All photos, those on the device first, both the newest first. */
export function progressPhotoItems(
  onDevice: readonly DevicePhoto[],
  measurements: readonly StoredCheckIn[],
): ProgressPhotoItem[] {
  const here = onDevice.map(({ id, pendingPhotoId, angle, createdAt, addedAt }) => ({
    id,
    pendingPhotoId,
    url: "",
    angle: angleOf(angle),
    date: parseTimestamp(createdAt),
    addedAt: parseTimestamp(addedAt ?? createdAt),
    local: true,
  }));
  const stored = withoutDoubles(measurements, onDevice);
  const uploaded = stored.map(({ id, url, angle, date, uploadedAt }) => ({
    id: String(id),
    url: url ?? "",
    angle: angleOf(angle),
    date: date ? parseWallTime(date) : parseTimestamp(uploadedAt),
    addedAt: parseTimestamp(uploadedAt),
    local: false,
  }));
  return [...here, ...uploaded];
}

const canBeShown = ({ url, local }: ProgressPhotoItem): boolean => local || url !== "";

const dayOf = ({ date }: ProgressPhotoItem): number => (date ? dayNumber(toIsoDate(date)) : 0);
const addedOf = ({ addedAt, date }: ProgressPhotoItem): number => (addedAt ?? date)?.getTime() ?? 0;

/** Compares the days first, since the date of a photo on the server has no time. */
const oldestFirst = (a: ProgressPhotoItem, b: ProgressPhotoItem): number =>
  dayOf(a) - dayOf(b) || addedOf(a) - addedOf(b);

/** The newest photo of an angle, on the server or on this device. */
export const latestPhotoOf = (
  photos: readonly ProgressPhotoItem[],
  angle: PhotoAngle,
): ProgressPhotoItem | null =>
  photos
    .filter((photo) => photo.angle === angle && canBeShown(photo))
    .sort(oldestFirst)
    .at(-1) ?? null;

// Ready for use: no screen needs it yet.
/** The same among the photos on the server alone. */
export const findPastPhotoForAngle = (
  measurements: readonly Measurement[],
  angle: PhotoAngle,
): ProgressPhotoItem | null => latestPhotoOf(progressPhotoItems([], measurements), angle);

interface Comparison {
  /** Those with at least two photos. */
  angles: PhotoAngle[];
  angle: PhotoAngle;
  /** The photos of the angle, oldest first. */
  photos: ProgressPhotoItem[];
  before?: ProgressPhotoItem;
  after?: ProgressPhotoItem;
}

export interface ComparisonChoice {
  angle: PhotoAngle;
  beforeId: string;
  afterId: string;
}

/**
 * The photos to compare: the chosen ones if they still exist, else the first and the latest. Null if no angle has two.
 */
export function comparisonOf(
  photos: readonly ProgressPhotoItem[],
  choice: ComparisonChoice,
): Comparison | null {
  const shown = photos.filter(canBeShown);
  const angles = PHOTO_ANGLES.filter((angle) => shown.filter((photo) => photo.angle === angle).length > 1);
  const angle = angles.find((one) => one === choice.angle) ?? angles[0];
  if (!angle) return null;
  const ofAngle = shown.filter((photo) => photo.angle === angle).sort(oldestFirst);
  const before = ofAngle.find(({ id }) => id === choice.beforeId) ?? ofAngle[0];
  const others = ofAngle.filter((photo) => photo !== before);
  const after = others.find(({ id }) => id === choice.afterId) ?? others.at(-1);
  return { angles, angle, photos: ofAngle, before, after };
}
