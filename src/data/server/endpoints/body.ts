import { api, type RequestOptions } from "../api";
import { body as content, fields, get, patch, post, query, unlessMissing } from "./row";

/** Measurements and progress photos. */
export const body = {
  measurements: get("/measurements", query),
  addMeasurement: post("/measurements", content),
  updateMeasurement: patch("/measurements", content),
  deleteMeasurement: <Answer = unknown>({ id }: { id: string }, options?: RequestOptions) =>
    api.del<Answer>(`/measurements?id=${encodeURIComponent(id)}`, options).catch(unlessMissing),
  uploadPhoto: post(
    "/photos",
    fields<{ measurementId: string; angle: string; imageBase64: string; caption?: string }>(),
    { long: true },
  ),
  deletePhoto: <Answer = unknown>({ id }: { id: string }, options?: RequestOptions) =>
    api.del<Answer>(`/photos?id=${encodeURIComponent(id)}`, options).catch(unlessMissing),
};
