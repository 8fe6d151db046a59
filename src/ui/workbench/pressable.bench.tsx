import { Pressable, type PressableProps } from "../Pressable";
import { Text } from "../Text";
import { Case, useCalls } from "./Case";

const LOOKS: [string, PressableProps][] = [
  ["card", {}],
  ["button", { pressScale: "button" }],
  ["none", { pressScale: "none" }],
  ["native", { feedback: "native" }],
  ["answers the press", { haptic: true }],
  ["disabled", { disabled: true }],
  ["own opacity", { disabled: true, className: "opacity-85" }],
];

export default function PressableBench() {
  const calls = useCalls();
  return LOOKS.map(([name, { className, ...props }]) => (
    <Case key={name} name={name}>
      <Pressable
        {...props}
        onPress={calls("onPress")}
        onPressIn={calls("onPressIn")}
        className={`rounded-card bg-surface p-16 ${className ?? ""}`}
      >
        <Text>{name}</Text>
      </Pressable>
    </Case>
  ));
}
