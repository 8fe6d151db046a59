import type { ReactNode } from "react";
import { View } from "react-native";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";
import { isOneWord } from "@/ui/text-of";
import { RowDivider } from "./RowDivider";

export interface MoreRowProps {
  icon?: IconName;
  title: string;
  subtitle?: string;
  /** The current value, at the end of the row. */
  value?: string;
  onPress?: () => void;
  /** Replaces the caret. */
  trailing?: ReactNode;
  /** A line under the row; the last row of a section has none. */
  divider?: boolean;
}

/** Beside the title. A style, because in browsers a text overrides a class that makes it narrower. */
const VALUE_WIDTH = { maxWidth: "57%" } as const;

const ROW = "min-h-52 flex-row items-center gap-8 px-16 py-10";

/** One line of the settings. */
export function MoreRow({ icon, title, subtitle, value, onPress, trailing, divider = true }: MoreRowProps) {
  const hasLargeLetters = useHasLargeFont();
  const caret = onPress ? <Icon n="ph-caret-right" s={16} className="text-chevron" mirrorInRtl /> : null;
  const content = (
    <>
      {icon ? (
        <View className="w-36">
          <Icon n={icon} s={20} className="text-brand-text" />
        </View>
      ) : null}
      <TextWithEnd
        className="gap-8"
        end={
          value ? (
            <Text
              tone="secondary"
              numberOfLines={2}
              className="shrink-0 text-14"
              style={hasLargeLetters ? undefined : VALUE_WIDTH}
            >
              {value}
            </Text>
          ) : null
        }
      >
        <Text adjustsFontSizeToFit={isOneWord(title)} className="text-15">
          {title}
        </Text>
        {subtitle ? (
          <Text tone="secondary" className="text-13">
            {subtitle}
          </Text>
        ) : null}
      </TextWithEnd>
      {trailing ?? caret}
    </>
  );
  return (
    <>
      {onPress ? (
        <Pressable
          pressScale="none"
          onPress={onPress}
          className={`${ROW} -outline-offset-2 active:bg-m-action`}
        >
          {content}
        </Pressable>
      ) : (
        <View className={ROW}>{content}</View>
      )}
      {divider ? <RowDivider /> : null}
    </>
  );
}
