import { useWindowDimensions } from "react-native";

/** How much larger than usual a person wants letters; 1 also for who wants them smaller. */
export const useLetterScale = (): number => Math.max(1, useWindowDimensions().fontScale);
