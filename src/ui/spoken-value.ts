/**
 * An `accessibilityValue` with all that a control shows besides its label, which on phones replaces the texts in it. If
 * there is nothing more, the text is empty, not missing: otherwise phones go on reading out the old one.
 */
export const spokenValue = (...facts: readonly (string | null | undefined | false)[]): { text: string } => ({
  text: facts.filter(Boolean).join(", "),
});
