import { failureCode } from "@/data/device/failure-kinds";
import type { ServerErrorCode } from "@/data/server/request-error";

const REQUIRED: ServerErrorCode = "LOCAL_STORAGE_CONSENT_REQUIRED";

/** Whether the server refuses something because the client's data are on their phone alone. */
export const isStorageConsentRequired = (error: unknown): boolean => failureCode(error) === REQUIRED;
