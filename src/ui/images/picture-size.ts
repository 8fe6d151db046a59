/**
 * For a picture as wide as its page: on a tablet it stays as large as on a phone, and what belongs to it in view.
 * Android needs the height, since it reckons that from the whole width.
 */
export const PHONE_SIZED = "max-h-315 w-full max-w-420 self-center";
