/** The database is open in another browser tab, and only one can use it. */
export class OtherTabError extends Error {}
