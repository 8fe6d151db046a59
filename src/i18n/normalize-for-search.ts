const PLAIN = /^[ -~]*$/;
const ARABIC_VOWELS = /[\u064B-\u0655\u0670]/g;

/**
 * Normalises a text for searches on the device: without capitals, accents and vowel marks, and with one form for the
 * variants of an Arabic letter. Apply it to the query and to the searched texts.
 */
export function normalizeForSearch(text: string | null | undefined): string {
  const lower = (text ?? "").toLowerCase().trim();
  if (PLAIN.test(lower)) return lower;
  return (
    lower
      // Decomposing splits an Alef from its Hamza, which is then one of the marks that go.
      .normalize("NFD")
      .replace(/[\u0300-\u036F]/g, "")
      .replace(ARABIC_VOWELS, "")
      .replace(/[أإآ]/g, "ا")
      .replace(/ة/g, "ه")
      .replace(/ى/g, "ي")
      .trim()
  );
}
