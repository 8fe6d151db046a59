export type ProgressSection = "health" | "weight" | "photos" | "muscles";

/** "client" for one's own progress; any other value counts as a coach. */
export type ProgressViewer = "client" | "coach" | (string & {});

export const PROGRESS_SECTIONS: readonly ProgressSection[] = ["health", "weight", "photos", "muscles"];
export const OWN_DATA_PROGRESS_SECTIONS: readonly ProgressSection[] = ["health"];
export const COACH_ONLY_PROGRESS_SECTIONS: readonly ProgressSection[] = ["muscles"];
export const DEFAULT_PROGRESS_SECTION: ProgressSection = "weight";
export const DEFAULT_CLIENT_PROGRESS_SECTION: ProgressSection = "health";

// Links and notifications from before may still name these.
const FORMER_SECTIONS = ["measurements", "strength", "bmi"];

export function progressSectionsFor(viewer: ProgressViewer): ProgressSection[] {
  const hidden = viewer === "client" ? COACH_ONLY_PROGRESS_SECTIONS : OWN_DATA_PROGRESS_SECTIONS;
  return PROGRESS_SECTIONS.filter((section) => !hidden.includes(section));
}

export const defaultProgressSectionFor = (viewer: ProgressViewer): ProgressSection =>
  viewer === "client" ? DEFAULT_CLIENT_PROGRESS_SECTION : DEFAULT_PROGRESS_SECTION;

export function normalizeProgressSection(
  section: string | null | undefined,
  viewer: ProgressViewer = "coach",
): ProgressSection {
  if (FORMER_SECTIONS.includes(section ?? "")) return "weight";
  return progressSectionsFor(viewer).find((seen) => seen === section) ?? defaultProgressSectionFor(viewer);
}

/** The ranges offered for the charts, with their days; null is the whole history. */
export const PROGRESS_RANGES = { "4w": 28, "8w": 56, "6m": 182, "1y": 365, all: null } as const;

export type ProgressRange = keyof typeof PROGRESS_RANGES;

export const DEFAULT_PROGRESS_RANGE: ProgressRange = "8w";

export const isProgressRange = (key: unknown): key is ProgressRange =>
  typeof key === "string" && Object.hasOwn(PROGRESS_RANGES, key);

export const normalizeProgressRange = (key: unknown): ProgressRange =>
  isProgressRange(key) ? key : DEFAULT_PROGRESS_RANGE;
