import { Text } from "react-native";

/** A browser enlarges all that belongs to letters evenly. */
export const useEvenFontScaling = <Props,>(props: Props): Props => props;

export const PlatformText = Text;
