import type { CompanyOffersConsent, CurrentUser } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import type { OwnPermissions } from "@/domain/staff/client-permissions";
import type { LocalExportFile } from "../../device/export-file";
import { body, delExisting, fields, get, patch, post, put } from "./row";

/** The data that move to the phone, in `data` or directly in the response. */
type StorageModeReply = (MovedData & { data?: MovedData | null }) | null;
interface MovedData {
  payload?: LocalExportFile | null;
}

/** The signed-in user. */
export const users = {
  me: get("/users/me").answers<Reply<CurrentUser>>(),
  updateMe: patch("/users/me", body),
  deleteMe: delExisting("/users/me"),
  leaveCoach: delExisting("/users/me/coach?plans=:plans"),
  companyOffersConsent: get("/users/me/company-offers").answers<Reply<CompanyOffersConsent>>(),
  acceptPrivacyPolicy: post("/users/me/privacy-policy", (version: string) => ({ version })),
  setCompanyOffersConsent: put(
    "/users/me/company-offers",
    fields<{ accepted: boolean; source?: string }>(),
  ).answers<Reply<CompanyOffersConsent>>(),
  uploadAvatar: post("/users/me/avatar", fields<{ imageBase64: string }>(), { long: true }),
  myPermissions: get("/players/me/permissions").answers<Reply<OwnPermissions>>(),
  storageMode: patch(
    "/users/me/storage-mode",
    fields<{ mode: "local" } | { mode: "server"; payload?: object }>(),
    { long: true },
  ).answers<StorageModeReply>(),
};
