import type { TextKey } from "@/i18n/translate";

/** The angles of progress photos, in the order in which they are offered. */
export const PHOTO_ANGLES = ["front", "back", "side_left", "side_right"] as const;

export type PhotoAngle = (typeof PHOTO_ANGLES)[number];

export const DEFAULT_PHOTO_ANGLE: PhotoAngle = "front";

export const photoAngleLabelKey = (angle: PhotoAngle): TextKey => `app.dialog.photo.angles.${angle}`;
