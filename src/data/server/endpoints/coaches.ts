import type { CoachDirectory, CoachProfile } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import { body, del, fields, get, patch, post, query } from "./row";

/** Finding a coach, and the coach's public profile. */
export const coaches = {
  list: get("/coaches", query).answers<Reply<CoachDirectory>>(),
  request: post("/coaches/:coachId/request", (request?: object) => request),
  like: post("/coaches/:coachId/like"),
  unlike: del("/coaches/:coachId/like"),
  profile: get("/coaches/profile").answers<Reply<CoachProfile>>(),
  updateProfile: patch("/coaches/profile", body),
  addGalleryPhoto: post("/coaches/gallery", fields<{ imageBase64: string }>(), { long: true }),
  removeGalleryPhoto: del("/coaches/gallery", (url: string) => ({ url })),
  addCertificatePhoto: post(
    "/coaches/certifications/image",
    fields<{ name: string; imageBase64: string }>(),
    { long: true },
  ),
  removeCertificatePhoto: del("/coaches/certifications/image", (name: string) => ({ name })),
};
