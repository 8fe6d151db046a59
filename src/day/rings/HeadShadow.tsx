import { RadialGradient, Stop } from "react-native-svg";

/** The soft dark spot under the head of a ring. */
export const HeadShadow = ({ id, strength }: { id: string; strength: number }) => (
  <RadialGradient id={id} cx="50%" cy="50%" r="50%">
    <Stop offset={0} stopColor="#000000" stopOpacity={strength} />
    <Stop offset={0.55} stopColor="#000000" stopOpacity={strength * 0.6} />
    <Stop offset={1} stopColor="#000000" stopOpacity={0} />
  </RadialGradient>
);
