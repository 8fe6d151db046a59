import type { Measurement, ProgressPhoto } from "@/domain/day/records";
import type { Reply } from "@/domain/replies";
import { api, type RequestOptions } from "../api";
import { body as content, fields, get, ignoreNotFound, patch, post, query } from "./row";

/** Measurements and progress photos. */
export const body = {
  measurements: get("/measurements", query).answers<Reply<Measurement[]>>(),
  addMeasurement: post("/measurements", content).answers<Reply<Measurement>>(),
  updateMeasurement: patch("/measurements", content),
  deleteMeasurement: ({ id }: { id: string }, options?: RequestOptions) =>
    api.del(`/measurements?id=${encodeURIComponent(id)}`, options).catch(ignoreNotFound),
  uploadPhoto: post(
    "/photos",
    fields<{ measurementId: string; angle: string; imageBase64: string; caption?: string }>(),
    { long: true },
  ).answers<Reply<ProgressPhoto>>(),
  deletePhoto: ({ id }: { id: string }, options?: RequestOptions) =>
    api.del(`/photos?id=${encodeURIComponent(id)}`, options).catch(ignoreNotFound),
};
