import { Children, type ReactNode } from "react";
import { View } from "react-native";
import { SectionHeader } from "@/ui/SectionHeader";
import { HealthMetricGrid } from "../cards/HealthMetricGrid";

/** A title over its cards; nothing without cards. */
export function HealthSection({ title, children }: { title: string; children?: ReactNode }) {
  if (Children.toArray(children).length === 0) return null;
  return (
    <View className="gap-10">
      <SectionHeader title={title} />
      <HealthMetricGrid>{children}</HealthMetricGrid>
    </View>
  );
}
