import type { UserRole } from "../records";
import type { Program } from "./records";

// A program is private, or shared with everyone once it has been reviewed. Until then, and when it isn't approved,
// its owner goes on using it.

export const PROGRAM_VISIBILITY = ["private", "public"] as const;
export type ProgramVisibility = (typeof PROGRAM_VISIBILITY)[number];

type ProgramStatus = "draft" | "pending_review" | "published" | "rejected";
type MaybeProgram = Program | null | undefined;
type Id = string | null | undefined;
type Reader = { id?: Id; role?: UserRole } | null | undefined;

// Ready for use: no screen needs it yet.
/** The review that a change of visibility begins. */
export const statusForVisibility = (visibility: unknown): ProgramStatus =>
  visibility === "public" ? "pending_review" : "draft";

export const canModeratePrograms = (role: unknown): boolean => role === "superadmin";

// The status only means something while the program is public.
const isPublicAnd =
  (status: ProgramStatus) =>
  (program: MaybeProgram): boolean =>
    program?.visibility === "public" && program.status === status;

export const isPubliclyVisible = isPublicAnd("published");
export const isPendingReview = isPublicAnd("pending_review");
export const isRejected = isPublicAnd("rejected");

export const isAssignedTo = (program: MaybeProgram, userId: Id): boolean =>
  Boolean(userId) &&
  Array.isArray(program?.routines) &&
  program.routines.some(({ assignedToId }) => assignedToId === userId);

// Ready for use: no screen needs it yet.
export function canReadProgram(program: MaybeProgram, user: Reader): boolean {
  if (!program) return false;
  if (canModeratePrograms(user?.role)) return true;
  const isOwn = Boolean(user?.id) && program.createdById === user?.id;
  return isOwn || isAssignedTo(program, user?.id) || isPubliclyVisible(program);
}

// Ready for use: no screen needs it yet.
/** The same rule as a filter over stored programs. */
export function programReadWhere(user: Reader): { OR?: object[] } {
  if (canModeratePrograms(user?.role)) return {};
  const id = user?.id ?? "";
  return {
    OR: [
      { createdById: id },
      { routines: { some: { assignedToId: id } } },
      { visibility: "public", status: "published" },
    ],
  };
}

export type ProgramShareState = "private" | "pending" | "published" | "rejected";

/** How a program is shared. Only its owner sees the status of the review. */
export function programShareState(program: MaybeProgram, viewerId: Id): ProgramShareState {
  if (program?.visibility !== "public") return "private";
  const isOthers = Boolean(program.createdById) && program.createdById !== viewerId;
  if (isOthers || isPubliclyVisible(program)) return "published";
  return isRejected(program) ? "rejected" : "pending";
}
