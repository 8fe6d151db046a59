/** A failure whose message is written for people, in their language. Any other is for those who look into it. */
export class PlainError extends Error {}
