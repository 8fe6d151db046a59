import { useI18n } from "@/i18n/provider";
import { Text, type TextProps } from "../../Text";
import type { MacroKey } from "./macro-shares";

/** Down to 11 it can be read. */
const LEAST = { "body-sm": 11 / 14, caption: 11 / 12 };

interface MacroNameProps extends Pick<TextProps, "tone" | "className"> {
  macroKey: MacroKey;
  variant: keyof typeof LEAST;
}

/** A macro's name. It is whole in every language, and shrinks for that where it has to. */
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
