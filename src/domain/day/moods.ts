export const MOODS = [
  { id: "energized", icon: "ph-lightning", score: 5 },
  { id: "good", icon: "ph-smiley", score: 4 },
  { id: "okay", icon: "ph-smiley-meh", score: 3 },
  { id: "tired", icon: "ph-moon", score: 2 },
  { id: "stressed", icon: "ph-cloud-rain", score: 1 },
] as const;

export type MoodId = (typeof MOODS)[number]["id"];

/** The mood with exactly this score; days store the number. */
export function moodIdFromScore(score: unknown): MoodId | null {
  if (score === null || score === undefined || score === "") return null;
  return MOODS.find((mood) => mood.score === Number(score))?.id ?? null;
}

export const moodScoreFromId = (id: unknown): number | null =>
  MOODS.find((mood) => mood.id === id)?.score ?? null;
