import { useActiveLocale } from "@/i18n/provider";

const SIGNS = /(?<=\d)[.,](?=\d)/g;

/**
 * The `accessibilityLabel` of a text whose figures are grouped the English way, as `groupedNumber` does it: of "2,122" a
 * German would hear a little more than two. The other languages say it right by themselves.
 */
export function useSpokenFigures(): (text: string) => string | undefined {
  const isGerman = useActiveLocale() === "de";
  return (text) => (isGerman ? text.replace(SIGNS, (sign) => (sign === "," ? "." : ",")) : undefined);
}
