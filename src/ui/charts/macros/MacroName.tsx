import { useI18n } from "@/i18n/provider";
import { Text, type TextProps } from "../../Text";
import type { MacroKey } from "./macro-shares";

/** The smallest readable font size is 11. */
const LEAST = { "body-sm": 11 / 14, caption: 11 / 12 };

interface MacroNameProps extends Pick<TextProps, "tone" | "className"> {
  macroKey: MacroKey;
  variant: keyof typeof LEAST;
}

/** A macro's name, which shrinks instead of being truncated. */
export function MacroName({ macroKey, variant, ...rest }: MacroNameProps) {
  const { t } = useI18n();
  return (
    <Text
      variant={variant}
      numberOfLines={1}
      adjustsFontSizeToFit
      minimumFontScale={LEAST[variant]}
      {...rest}
    >
      {t(`coach.nutrition.${macroKey}`)}
    </Text>
  );
}
