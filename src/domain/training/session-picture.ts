import { bodyPartIcon, exerciseThumbnail } from "./exercise-pictures";
import { recordsIn } from "./lists";
import type { Exercise } from "./records";
import { dominantBodyPart, type MuscleRow } from "./session-muscles";

/** An exercise row of a routine, a session or a log: each keeps its picture elsewhere. */
type PicturedRow = MuscleRow & {
  exercise?: Exercise | null;
  imageUrl?: string | null;
  gifUrl?: string | null;
  thumbnailUrl?: string | null;
  thumb?: string | null;
};

/** A session's picture in a list: the first photo of an exercise, else the icon of the dominant body part. */
export function sessionPicture(rows: readonly PicturedRow[] | null | undefined) {
  const photos = recordsIn(rows).map(
    (row) => exerciseThumbnail(row.exercise ?? row) || row.thumbnailUrl || row.thumb || null,
  );
  return { photo: photos.find(Boolean) ?? null, icon: bodyPartIcon(dominantBodyPart(rows)) };
}
