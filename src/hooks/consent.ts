import { consent, consentAnonymousId, forgetConsent, holdConsent } from "@/data/device/consent";
import { listOutbox, outboxWritten } from "@/data/device/outbox";
import { consentRecords } from "@/data/server/endpoints/consent";
import {
  ACCEPT_ALL_CONSENT,
  CONSENT_VERSION,
  type ConsentCategory,
  type ConsentChoices,
  type ConsentSource,
  type ConsentState,
  DEFAULT_CONSENT,
  normalizeConsentChoices,
} from "@/domain/consent";
import { unwrap } from "@/domain/replies";
import { now } from "@/platform/clock";
import { mutateWithOutbox } from "@/sync/mutate-with-outbox";

interface DecisionOptions {
  source?: ConsentSource;
}

/** After a reset, the server's record is ignored until the person has decided again. */
let wasReset = false;

/** Records a decision. It applies at once, and is queued for the server. */
export function setConsent(
  choices: ConsentChoices,
  { source = "banner" }: DecisionOptions = {},
): ConsentState {
  const at = now();
  const state = holdConsent(normalizeConsentChoices(choices), at);
  wasReset = false;
  const anonId = consentAnonymousId();
  const decision = { choices: state.choices, source, anonId, version: CONSENT_VERSION, at };
  mutateWithOutbox("consent.save", decision).catch(() => undefined);
  return state;
}

export const acceptAllConsent = (options?: DecisionOptions) => setConsent(ACCEPT_ALL_CONSENT, options);
export const rejectAllConsent = (options?: DecisionOptions) => setConsent(DEFAULT_CONSENT, options);

export function resetConsent(): ConsentState {
  wasReset = true;
  return forgetConsent();
}

// Ready for use: no screen needs it yet.
/** Whether a purpose is allowed, for code outside components. */
export const consentAllows = (category: ConsentCategory): boolean => consent.get().choices[category] === true;

/** Takes over the server's record where it is newer; on equal times the phone's own stays. */
export function adoptServerConsent(choices: unknown, createdAt: string | null = null): ConsentState {
  const held = consent.get();
  const serverTime = Date.parse(createdAt ?? "");
  const isNewer = Number.isFinite(serverTime) && (held.at === null || serverTime > held.at);
  if (wasReset || (held.decided && !isNewer)) return held;
  return holdConsent(normalizeConsentChoices(choices), Number.isFinite(serverTime) ? serverTime : now());
}

async function isDecisionWaiting(): Promise<boolean> {
  await outboxWritten();
  return (await listOutbox()).some(({ type }) => type === "consent.save");
}

/** Fetches the server's record. A decision that is still queued takes precedence. */
export async function syncConsentFromServer(): Promise<ConsentState> {
  const before = consent.get();
  try {
    const reply = await consentRecords.latest();
    const latest = unwrap(reply);
    if (latest?.choices && !(await isDecisionWaiting()) && consent.get() === before)
      adoptServerConsent(latest.choices, latest.createdAt);
  } catch {
    // The decision made here stays in force.
  }
  return consent.get();
}

/** What the person allows, and the ways to change it. */
export function useConsent() {
  const { decided, choices, at } = consent.useValue();
  return {
    decided,
    choices,
    decidedAt: at,
    allows: (category: ConsentCategory) => choices[category] === true,
    set: setConsent,
    acceptAll: acceptAllConsent,
    rejectAll: rejectAllConsent,
    reset: resetConsent,
  };
}
