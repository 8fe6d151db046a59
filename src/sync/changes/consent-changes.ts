import { confirmConsent } from "@/data/device/consent";
import type { RequestOptions } from "@/data/server/api";
import { consentRecords } from "@/data/server/endpoints/consent";
import {
  allowedByBoth,
  type ConsentChoices,
  type ConsentSource,
  isSameConsent,
  normalizeConsentChoices,
} from "@/domain/consent";
import { unwrap } from "@/domain/replies";
import { now } from "@/platform/clock";

/** A decision on what data may be used for. */
export interface ConsentDecision {
  choices: ConsentChoices;
  source: ConsentSource;
  anonId: string;
  version: number;
  /** When it was made, by this phone's clock. Also tells whether a response is for the latest decision. */
  at: number;
}

const MINUTE_MS = 60_000;

/** The server's `createdAt` of the last decision that was sent unmerged. */
let lastSent: string | undefined;

/** What was decided on another phone while the decision of `at` waited here. */
async function decidedSince(at: number, options: RequestOptions) {
  if (now() - at <= MINUTE_MS) return null;
  const latest = unwrap(await consentRecords.latest(options));
  const { choices, createdAt = "" } = latest ?? {};
  if (!choices || createdAt === lastSent || !(Date.parse(createdAt) > at)) return null;
  return { choices: normalizeConsentChoices(choices), createdAt };
}

/** Sends a decision. A late one is merged with a newer one from another phone: only what both allow. */
export async function sendConsent({ at, ...decision }: ConsentDecision, options: RequestOptions) {
  const newer = await decidedSince(at, options);
  const choices = newer ? allowedByBoth(decision.choices, newer.choices) : decision.choices;
  const isThere = newer && isSameConsent(choices, newer.choices);
  const stored = isThere ? newer : unwrap(await consentRecords.save({ ...decision, choices }, options));
  if (!newer) lastSent = stored?.createdAt;
  confirmConsent(at, stored?.createdAt, choices);
}
