import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/Text";
import { useIsCrowded } from "../use-is-crowded";

interface PageHeadingProps {
  eyebrow?: string;
  title: string;
  hint?: string;
}

export function PageHeading({ eyebrow, title, hint }: PageHeadingProps) {
  const isCrowded = useIsCrowded();
  return (
    <View className="gap-8">
      {eyebrow ? (
        <Text tone="secondary" className="font-bold text-22">
          {eyebrow}
        </Text>
      ) : null}
      <Text
        accessibilityRole="header"
        className={cn("font-extrabold", isCrowded ? "text-22" : "text-28")}
        style={{ letterSpacing: -0.28 }}
      >
        {title}
      </Text>
      {hint ? (
        <Text tone="secondary" className="text-16">
          {hint}
        </Text>
      ) : null}
    </View>
  );
}
