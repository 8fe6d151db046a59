import { Children, isValidElement, type ReactNode } from "react";
import { View } from "react-native";

/** Buttons of equal width side by side. They wrap if a label would be cut off. */
export const ButtonRow = ({ children }: { children: ReactNode }) => (
  <View className="flex-row flex-wrap gap-8">
    {Children.toArray(children).map((button, index) => (
      <View
        key={isValidElement(button) ? button.key : index}
        className="min-w-[48%] max-w-full shrink-0 grow"
      >
        {button}
      </View>
    ))}
  </View>
);
