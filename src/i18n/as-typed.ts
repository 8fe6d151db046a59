const PLAIN = /^[ -~]*$/;
const ARABIC_VOWELS = /[\u064B-\u0655\u0670]/g;

/**
 * A text as people type it: without capitals, accents, vowel marks and the variants of one Arabic letter. Whoever
 * searches on the device compares what is sought and what is listed through it.
 */
export function asTyped(text: string | null | undefined): string {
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
