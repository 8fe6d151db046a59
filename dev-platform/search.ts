import type { LocalizedText } from "@/domain/records";

const plain = (text: string) => text.normalize("NFKD").replace(/\p{M}/gu, "").toLowerCase();

const textsOf = (name: LocalizedText | undefined): string[] =>
  Object.values(typeof name === "string" ? { name } : (name ?? {})).flatMap((text) => text ?? []);

/** The records whose names, in any language, hold every word that was typed; names that begin with it first. */
export function searched<T extends { name?: LocalizedText; brandName?: string | null }>(
  records: readonly T[],
  typed = "",
): T[] {
  const query = plain(typed).trim();
  if (!query) return [...records];
  const words = query.split(/\s+/);
  const hits = records.flatMap((record) => {
    const texts = [...textsOf(record.name), record.brandName ?? ""].map(plain);
    const isHit = texts.some((text) => words.every((word) => text.includes(word)));
    return isHit ? [{ record, isFirst: texts.some((text) => text.startsWith(query)) }] : [];
  });
  return hits.sort((a, b) => Number(b.isFirst) - Number(a.isFirst)).map(({ record }) => record);
}

/** The edit distance (Levenshtein) of two words. */
function mistakes(one: string, other: string): number {
  let row = [...other, ""].map((_, at) => at);
  for (const [line, letter] of [...one].entries()) {
    const next = [line + 1];
    for (const [at, wanted] of [...other].entries()) {
      const changed = (row[at] ?? 0) + (letter === wanted ? 0 : 1);
      next.push(Math.min(changed, (row[at + 1] ?? 0) + 1, (next[at] ?? 0) + 1));
    }
    row = next;
  }
  return row.at(-1) ?? 0;
}

/** Spelling correction for a search without results: replaces each word by the most similar one of the records. */
export function correctedQuery(records: readonly { name?: LocalizedText }[], typed: string): string | null {
  const known = new Set(
    records.flatMap(({ name }) => textsOf(name).flatMap((text) => plain(text).split(/[\s,]+/))),
  );
  const corrected = plain(typed)
    .trim()
    .split(/\s+/)
    .map((word) => {
      const allowed = Math.floor(word.length / 3);
      const [best] = [...known]
        .filter((other) => other.length > 2)
        .map((other) => ({ other, count: mistakes(word, other) }))
        .filter(({ count }) => count <= allowed)
        .sort((a, b) => a.count - b.count);
      return best?.other;
    });
  return corrected.every(Boolean) ? corrected.join(" ") : null;
}
