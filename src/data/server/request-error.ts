/** A failed request, with what the server or the timeout says about the reason. */
export class RequestError extends Error {
  readonly status?: number;
  readonly code?: string | null;
  readonly details?: unknown;

  constructor(message: string, fields: { status?: number; code?: string | null; details?: unknown }) {
    super(message);
    Object.assign(this, fields);
  }
}

/** The codes that callers tell apart. Any other code passes through as well. */
export type ServerErrorCode =
  | "TIMEOUT"
  | "OTHER_ACCOUNT"
  | "LOCAL_STORAGE_CONSENT_REQUIRED"
  | "ALREADY_HAS_COACH"
  | "SLOT_TAKEN"
  | "PLAN_OWNED_BY_CLIENT"
  | "INVALID_IBAN"
  | "INVALID_BIC"
  | "BARCODE_NOT_FOUND"
  | "BARCODE_DATA_UNUSABLE"
  | "BARCODE_SOURCE_UNAVAILABLE"
  | "COACH_AI_FOOD_DISABLED"
  | "SCAN_UNREADABLE"
  | "AI_SCAN_DAILY_LIMIT"
  | "AI_DAILY_LIMIT_REACHED"
  | "AI_NOT_CONFIGURED"
  | "PAYMENTS_NOT_LIVE"
  | "STRIPE_NOT_CONFIGURED";
