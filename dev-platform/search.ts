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
