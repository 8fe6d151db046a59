import { View } from "react-native";
import { useAppTheme } from "../theme/ThemeProvider";
import { type RecoveryBucket, recoveryColor } from "./recovery";

export function RecoveryDot({ bucket, size = 9 }: { bucket: RecoveryBucket; size?: number }) {
  const { isDark } = useAppTheme();
  return (
    <View
      className="rounded-full"
      style={{ width: size, height: size, backgroundColor: recoveryColor(bucket, isDark) }}
    />
  );
}
