import { useActiveLocale } from "@/i18n/provider";

const SIGNS = /(?<=\d)[.,](?=\d)/g;

/**
 * The `accessibilityLabel` of a text whose figures are grouped the English way, as by `groupedNumber`. Only German needs
 * one: its screen readers would take the comma of "2,122" for a decimal one.
 */
export function useSpokenFigures(): (text: string) => string | undefined {
  const isGerman = useActiveLocale() === "de";
  return (text) => (isGerman ? text.replace(SIGNS, (sign) => (sign === "," ? "." : ",")) : undefined);
}
