import { View } from "react-native";
import { CircularProgress } from "@/ui/CircularProgress";

export const ProgressLoadingFallback = () => (
  <View className="min-h-300 items-center justify-center">
    <CircularProgress size="large" />
  </View>
);
