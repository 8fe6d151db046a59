import { failureCode } from "@/data/device/failure-kinds";
import type { ServerErrorCode } from "@/data/server/request-error";

const REQUIRED: ServerErrorCode = "LOCAL_STORAGE_CONSENT_REQUIRED";

/** Whether the server refuses something because the client is in device-only mode. */
export const isStorageConsentRequired = (error: unknown): boolean => failureCode(error) === REQUIRED;
