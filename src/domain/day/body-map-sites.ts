import type { Measurement } from "./records";

/** The edge of the figure at which a girth is written. */
type Side = "start" | "end";

/** The girths of a check-in in the order of every list, with their places beside the figure. */
export const BODY_MAP_SITES = [
  { field: "neck", side: "start", top: "11%" },
  { field: "shoulders", side: "end", top: "17%" },
  { field: "chest", side: "end", top: "27%" },
  { field: "arms", side: "start", top: "31%" },
  { field: "waist", side: "end", top: "39%" },
  { field: "hips", side: "start", top: "47%" },
  { field: "thighs", side: "end", top: "60%" },
  { field: "calves", side: "start", top: "77%" },
] as const satisfies readonly { field: keyof Measurement; side: Side; top: `${number}%` }[];

export type BodySite = (typeof BODY_MAP_SITES)[number]["field"];
