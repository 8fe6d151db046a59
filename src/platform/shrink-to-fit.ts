/** A phone gives a line that is too long smaller letters by itself, where `adjustsFontSizeToFit` asks for it. */
export const shrinkToFit = (_least?: number): ((line: unknown) => () => void) | undefined => undefined;
