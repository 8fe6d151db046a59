import type { CoachClient } from "./records";

/** How the coaching stands. */
export const statusOf = ({ assignmentStatus }: CoachClient): string => assignmentStatus || "active";

export const displayName = ({ name, username }: CoachClient): string => name || username || "";
