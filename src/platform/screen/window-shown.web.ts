/** Browsers call `onShow` only after the fade or slide, during which the modal could already be read and touched. */
export const IN_VIEW_FOR_MS = 250;
