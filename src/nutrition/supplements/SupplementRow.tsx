import type { ReactNode } from "react";
import { View } from "react-native";
import { factsOnOneLine } from "@/i18n/bidi";
import { Chip } from "@/ui/forms/Chip";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { PillTile } from "./PillTile";

interface SupplementRowProps {
  name: string;
  /** Joined on one line; empty ones are left out. */
  details: readonly (string | null | undefined)[];
  /** Shown in a chip after the details. */
  mark?: string;
  nameLines?: number;
  onPress: () => void;
  /** Shown at the end of the row. */
  children: ReactNode;
}

/** A supplement in a list. */
export function SupplementRow({ name, details, mark, nameLines = 1, onPress, children }: SupplementRowProps) {
  const subtitle = factsOnOneLine(details);
  return (
    <Pressable
      pressScale="none"
      accessibilityLabel={name}
      accessibilityValue={spokenValue(...details, mark)}
      onPress={onPress}
      className="min-h-64 flex-row items-center gap-12 px-12 py-8"
    >
      <PillTile />
      <View className="min-w-0 flex-1 gap-2">
        <Text numberOfLines={nameLines} className="font-semibold text-15">
          {name}
        </Text>
        {subtitle ? (
          <Text tone="secondary" numberOfLines={1} className="text-13">
            {subtitle}
          </Text>
        ) : null}
      </View>
      {mark ? <Chip size="small" label={mark} className="self-center" /> : null}
      {children}
    </Pressable>
  );
}
