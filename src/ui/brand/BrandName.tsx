import { useActiveLocale } from "@/i18n/provider";
import { Text } from "../Text";
import { type BrandTone, brandToneClass, productName } from "./brand-tones";
import { Wordmark } from "./Wordmark";

/** The product's name: the wordmark, or the name in Arabic letters. */
export function BrandName({ tone = "brand" }: { tone?: BrandTone }) {
  const language = useActiveLocale();
  const color = brandToneClass(tone);
  if (language !== "ar") return <Wordmark className={color} />;
  return (
    <Text variant="h1" tone="inherit" className={color}>
      {productName(language)}
    </Text>
  );
}
