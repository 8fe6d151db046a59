/** Props that tell the app's root element its direction. The phone knows it by itself. */
export const rootDirection: { dir?: "rtl" | "ltr" } = {};
