import { Children, isValidElement, type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";

/** Cards in rows of two; an odd last one takes the whole width. */
export function HealthMetricGrid({ children }: { children?: ReactNode }) {
  const cards = Children.toArray(children);
  return (
    <View className="flex-row flex-wrap justify-between gap-y-10">
      {cards.map((card, index) => {
        const isAlone = index === cards.length - 1 && index % 2 === 0;
        return (
          <View
            key={isValidElement(card) ? card.key : index}
            className={cn(isAlone ? "w-full" : "w-[48.5%]")}
          >
            {card}
          </View>
        );
      })}
    </View>
  );
}
