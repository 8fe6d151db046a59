/** By it a browser's screen reader chooses its voice. */
export function setPageLanguage(code: string): void {
  document.documentElement.lang = code;
}
