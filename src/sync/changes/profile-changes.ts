import { normalizedNutritionValue } from "@/domain/nutrition/profile-values";
import type { NutritionProfile } from "@/domain/nutrition/records";
import { type Reply, unwrap } from "@/domain/replies";
import { inRecord } from "../cache/in-reply";
import type { CacheEditor } from "../cache/optimistic-updates";

type Field = keyof NutritionProfile;

/** New values of the client's own profile. */
export interface ProfileChange {
  /** Null clears a field. */
  change: NutritionProfile;
  /**
   * Unchanged fields to send along, since the server may recompute omitted ones. Read just before sending: a coach may
   * have changed them since.
   */
  along?: readonly Field[];
}

export const conflictKeysOfProfile = ({ change }: ProfileChange): string[] =>
  Object.keys(change).map((field) => `profile ${field}`);

/** An empty field stays out, or the server would take it for one that was cleared. */
export function formProfile({ change, along = [] }: ProfileChange, newest: Reply<NutritionProfile>): object {
  const profile = unwrap(newest);
  const rest = along
    .map((field) => [field, normalizedNutritionValue(field, profile?.[field])] as const)
    .filter(([, value]) => value !== null && value !== "");
  return { ...Object.fromEntries(rest), ...change };
}

export const showProfile = (cache: CacheEditor, { change }: ProfileChange): void =>
  cache.update(["nutrition", "profile"], (reply, [, , whose]) =>
    // A coach's cache holds the profiles of clients under keys with the same beginning.
    whose === "client" ? reply : inRecord((profile) => ({ ...profile, ...change }))(reply),
  );
