import { View } from "react-native";
import { Wordmark } from "../brand/Wordmark";
import { Num } from "../Num";
import { Text, type TextVariant } from "../Text";
import type { TextTone } from "../text-tones";
import { formatWithUnit, type NumSize } from "../theme/type-scale";
import { Case } from "./Case";

const VARIANTS: TextVariant[] = [
  "display",
  "h1",
  "h2",
  "h3",
  "body",
  "body-sm",
  "label",
  "caption",
  "button",
];
const TONES: TextTone[] = ["primary", "secondary", "disabled", "brand", "error", "info"];
const SIZES: NumSize[] = ["xl", "lg", "md", "sm"];
const DIGITS = "0123456789";
const PANGRAM = "Zwölf Boxkämpfer jagen Viktor quer über den großen Sylter Deich";
const ARABIC = "نص حكيم له سر قاطع وذو شأن عظيم مكتوب على ثوب أخضر";

export default function TextBench() {
  return (
    <>
      <Case name="wordmark">
        <Wordmark />
      </Case>
      <Case name="variants" className="gap-6">
        {VARIANTS.map((variant) => (
          <Text key={variant} variant={variant}>
            {variant}
          </Text>
        ))}
      </Case>
      <Case name="Arabic content" className="gap-6">
        {VARIANTS.map((variant) => (
          <Text key={variant} variant={variant} numberOfLines={1}>
            {ARABIC}
          </Text>
        ))}
      </Case>
      <Case name="tones" className="flex-row flex-wrap gap-12">
        {TONES.map((tone) => (
          <Text key={tone} tone={tone}>
            {tone}
          </Text>
        ))}
        <Text tone="inherit" className="text-success">
          {"inherit"}
        </Text>
      </Case>
      <Case name="long">
        <Text variant="body" numberOfLines={2}>
          {`${PANGRAM}. ${PANGRAM}. ${PANGRAM}.`}
        </Text>
      </Case>
      <Case name="figures" className="gap-6">
        {SIZES.map((size) => (
          <Num key={size} size={size}>
            {formatWithUnit("1,234.5", "kg")}
          </Num>
        ))}
        <View className="w-200 bg-surface">
          <Num className="text-center">{DIGITS}</Num>
        </View>
      </Case>
    </>
  );
}
