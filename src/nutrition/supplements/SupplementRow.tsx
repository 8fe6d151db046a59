import type { ReactNode } from "react";
import { View } from "react-native";
import { factsOnOneLine } from "@/i18n/isolated";
import { alsoSaid } from "@/ui/also-said";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { PillTile } from "./PillTile";

interface SupplementRowProps {
  name: string;
  /** What is known is joined; the line is left out where nothing is. */
  details: readonly (string | null | undefined)[];
  nameLines?: number;
  onPress: () => void;
  /** Stands at the end. */
  children: ReactNode;
}

/** A supplement in a list. */
export function SupplementRow({ name, details, nameLines = 1, onPress, children }: SupplementRowProps) {
  const subtitle = factsOnOneLine(details);
  return (
    <Pressable
      pressScale="none"
      accessibilityLabel={name}
      accessibilityValue={alsoSaid(...details)}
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
      {children}
    </Pressable>
  );
}
