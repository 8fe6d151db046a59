/** The origin of the production server. */
export const PRODUCTION_API_ORIGIN = "https://app.korvane.example";

const configured = process.env.EXPO_PUBLIC_API_ORIGIN ?? "";

/**
 * The origin that this build talks to, without a trailing "/". The browser build is served by the
 * server that it calls, so there "same-origin" stands for the page's own address.
 */
export const API_ORIGIN: string = originOf(configured);

function originOf(text: string): string {
  // biome-ignore lint/style/noRestrictedGlobals: only a browser build has this setting
  if (text === "same-origin" && typeof location !== "undefined") return location.origin;
  return (text === "" || text === "same-origin" ? PRODUCTION_API_ORIGIN : text).replace(/\/$/, "");
}

// Ready for use: no screen needs it yet.
export const isProductionServer = (): boolean => API_ORIGIN === PRODUCTION_API_ORIGIN;

/** The absolute URL of a picture, video or link that the server gives relative to its origin. */
export function absoluteApiUrl<Text extends string | null | undefined>(text: Text): Text | string {
  if (!text || /^https?:\/\//.test(text)) return text;
  return `${API_ORIGIN}${text.startsWith("/") ? "" : "/"}${text}`;
}
