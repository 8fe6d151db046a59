import type { ReactNode } from "react";
import { View } from "react-native";
import { Text } from "../../Text";
import { isOneWord } from "../../text-of";

export interface PageHeadingProps {
  eyebrow?: string;
  title?: string;
  description?: string;
  /** Shown at the end of the texts. */
  aside?: ReactNode;
  /** One button or several, below the texts. */
  action?: ReactNode;
}

/** The heading of a staff page, with the page's actions. */
export function PageHeading({ eyebrow, title, description, aside, action }: PageHeadingProps) {
  return (
    <View className="gap-12">
      {eyebrow || title || description || aside ? (
        <View className="flex-row items-center gap-12">
          <View className="min-w-0 flex-1 gap-2">
            {eyebrow ? (
              <Text className="font-bold text-12 text-m-muted uppercase" style={{ letterSpacing: 1.6 }}>
                {eyebrow}
              </Text>
            ) : null}
            {title ? (
              <Text
                accessibilityRole="header"
                adjustsFontSizeToFit={isOneWord(title)}
                className="font-semibold text-28"
                style={{ lineHeight: 34 }}
              >
                {title}
              </Text>
            ) : null}
            {description ? <Text className="text-13 text-m-muted">{description}</Text> : null}
          </View>
          {aside}
        </View>
      ) : null}
      {action ? <View className="flex-row flex-wrap gap-8">{action}</View> : null}
    </View>
  );
}
