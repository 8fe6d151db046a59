import { View } from "react-native";
import { AdminSkeleton } from "./AdminSkeleton";

/** The placeholder of a staff screen until its first data have loaded. */
export const AdminScreenFallback = () => (
  <View className="gap-14">
    <View className="gap-8">
      <AdminSkeleton />
      <AdminSkeleton />
    </View>
    <View className="gap-10">
      <AdminSkeleton height={64} />
      <AdminSkeleton height={64} />
      <AdminSkeleton height={64} />
    </View>
    <AdminSkeleton height={120} />
  </View>
);
