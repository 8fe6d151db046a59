import { api, type RequestOptions } from "../api";
import { body, del, post } from "./row";

/** The encrypted backup on the server. */
export const backup = {
  /** It may be very long, so `read` gets it in pieces; what `read` returns is the result. */
  get: <Answer>(read: (pieces: AsyncIterable<string>) => Promise<Answer>, options?: RequestOptions) =>
    api.get<Answer>("/backup", { ...options, read, long: true }),
  download: (options: { owner: string }) => api.download("/backup", options),
  save: post("/backup", body, { long: true }),
  remove: del("/backup"),
};
