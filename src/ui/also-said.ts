/**
 * For `accessibilityValue`: what a control shows besides its label, which on a phone takes the place of all texts in
 * it. Where there is nothing more to say the text is empty, not missing: else the phone goes on saying the old one.
 */
export const alsoSaid = (...facts: readonly (string | null | undefined | false)[]): { text: string } => ({
  text: facts.filter(Boolean).join(", "),
});
