/** An error whose message is translated and meant for users. Those of other errors are meant for developers. */
export class PlainError extends Error {}
