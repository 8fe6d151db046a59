import { body, delExisting, fields, get, patch, post, put } from "./row";

/** The signed-in user. */
export const users = {
  me: get("/users/me"),
  updateMe: patch("/users/me", body),
  deleteMe: delExisting("/users/me"),
  leaveCoach: delExisting("/users/me/coach?plans=:plans"),
  companyOffersConsent: get("/users/me/company-offers"),
  acceptPrivacyPolicy: post("/users/me/privacy-policy", (version: string) => ({ version })),
  setCompanyOffersConsent: put("/users/me/company-offers", fields<{ accepted: boolean; source?: string }>()),
  uploadAvatar: post("/users/me/avatar", fields<{ imageBase64: string }>(), { long: true }),
  myPermissions: get("/players/me/permissions"),
  storageMode: patch(
    "/users/me/storage-mode",
    fields<{ mode: "local" } | { mode: "server"; payload?: object }>(),
    { long: true },
  ),
};
