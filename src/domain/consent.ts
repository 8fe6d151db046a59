/** A stored decision of another version is ignored, so consent is asked for again. */
export const CONSENT_VERSION = 1;

/** What data may be used for, in the order in which it is asked. */
export const CONSENT_CATEGORIES = [
  {
    id: "necessary",
    required: true,
    labelKey: "consent.category.necessary.label",
    descriptionKey: "consent.category.necessary.description",
    icon: "ph-lock-key",
  },
  {
    id: "functional",
    required: false,
    labelKey: "consent.category.functional.label",
    descriptionKey: "consent.category.functional.description",
    icon: "ph-sliders-horizontal",
  },
  {
    id: "analytics",
    required: false,
    labelKey: "consent.category.analytics.label",
    descriptionKey: "consent.category.analytics.description",
    icon: "ph-chart-line-up",
  },
  {
    id: "marketing",
    required: false,
    labelKey: "consent.category.marketing.label",
    descriptionKey: "consent.category.marketing.description",
    icon: "ph-megaphone",
  },
] as const;

export type ConsentCategory = (typeof CONSENT_CATEGORIES)[number]["id"];
export type OptionalCategory = Exclude<ConsentCategory, "necessary">;
export type ConsentChoices = Record<OptionalCategory, boolean> & { necessary: true };

// Ready for use: no screen needs it yet.
export const CONSENT_CATEGORY_IDS: readonly ConsentCategory[] = CONSENT_CATEGORIES.map(({ id }) => id);
export const OPTIONAL_CATEGORY_IDS: readonly OptionalCategory[] = CONSENT_CATEGORIES.flatMap((category) =>
  category.required ? [] : [category.id],
);

export const DEFAULT_CONSENT: ConsentChoices = {
  necessary: true,
  functional: false,
  analytics: false,
  marketing: false,
};
export const ACCEPT_ALL_CONSENT: ConsentChoices = {
  necessary: true,
  functional: true,
  analytics: true,
  marketing: true,
};

/** How a decision came about. */
export const CONSENT_SOURCES = ["banner", "settings", "api", "storage-migration"] as const;
export type ConsentSource = (typeof CONSENT_SOURCES)[number];
// Ready for use: no screen needs it yet.
/** The sources of decisions that a person has made. */
export const USER_DECISION_SOURCES: readonly ConsentSource[] = ["banner", "settings", "api"];

/** A decision as it is stored. `at` is in epoch milliseconds. */
export interface ConsentRecord {
  version: number;
  choices: ConsentChoices;
  at: number | null;
}

export interface ConsentState extends ConsentRecord {
  decided: boolean;
}

export const UNDECIDED: ConsentState = {
  decided: false,
  version: CONSENT_VERSION,
  choices: DEFAULT_CONSENT,
  at: null,
};

/** Only `true` counts as consent. */
export function normalizeConsentChoices(value: unknown): ConsentChoices {
  const given = Object(value);
  return {
    necessary: true,
    functional: given.functional === true,
    analytics: given.analytics === true,
    marketing: given.marketing === true,
  };
}

/** What two decisions both allow. */
export const allowedByBoth = (one: ConsentChoices, other: ConsentChoices): ConsentChoices =>
  normalizeConsentChoices(Object.fromEntries(OPTIONAL_CATEGORY_IDS.map((id) => [id, one[id] && other[id]])));

export const isSameConsent = (one: ConsentChoices, other: ConsentChoices): boolean =>
  OPTIONAL_CATEGORY_IDS.every((id) => one[id] === other[id]);

/** Parses a stored decision; an invalid one, or one of another version, counts as undecided. */
export function parseConsent(stored: string | null): ConsentState {
  try {
    const record = Object(JSON.parse(stored ?? ""));
    if (record.version !== CONSENT_VERSION) return UNDECIDED;
    return {
      decided: true,
      version: CONSENT_VERSION,
      choices: normalizeConsentChoices(record.choices),
      at: typeof record.at === "number" ? record.at : null,
    };
  } catch {
    return UNDECIDED;
  }
}

export const isAcceptAll = (choices: ConsentChoices): boolean =>
  OPTIONAL_CATEGORY_IDS.every((id) => choices[id] === true);

export const isRejectAll = (choices: ConsentChoices): boolean =>
  !OPTIONAL_CATEGORY_IDS.some((id) => choices[id] === true);
