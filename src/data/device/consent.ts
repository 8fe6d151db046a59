import {
  CONSENT_VERSION,
  type ConsentChoices,
  type ConsentState,
  parseConsent,
  UNDECIDED,
} from "@/domain/consent";
import { randomId } from "@/platform/random";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { createValueStore } from "@/platform/value-store";

// One decision for the whole installation: it stays through a sign-out and other accounts.
const RECORD = "korvane.cookie.korvane_consent";
const ANONYMOUS_ID = "korvane.cookie.korvane_cid";

/** What the person on this phone allows. Where the device can't store it, it holds for this run. */
export const consent = createValueStore<ConsentState>(parseConsent(readDeviceItem(RECORD)));

export function holdConsent(choices: ConsentChoices, at: number): ConsentState {
  const record = { version: CONSENT_VERSION, choices, at };
  writeDeviceItem(RECORD, JSON.stringify(record));
  const state = { decided: true, ...record };
  consent.set(state);
  return state;
}

export function forgetConsent(): ConsentState {
  writeDeviceItem(RECORD, null);
  consent.set(UNDECIDED);
  return UNDECIDED;
}

/**
 * The server has stored the decision made at `at`, perhaps reduced. Its choices and time replace the local ones, unless
 * there has been a new decision since.
 */
export function confirmConsent(
  at: number,
  storedAt: string | null | undefined,
  choices: ConsentChoices,
): void {
  const serverTime = Date.parse(storedAt ?? "");
  const held = consent.get();
  if (held.decided && held.at === at && Number.isFinite(serverTime)) holdConsent(choices, serverTime);
}

/** An anonymous id that links the decisions of this installation. */
export function consentAnonymousId(): string {
  const known = readDeviceItem(ANONYMOUS_ID);
  if (known) return known;
  const made = randomId("cid");
  writeDeviceItem(ANONYMOUS_ID, made);
  return made;
}
