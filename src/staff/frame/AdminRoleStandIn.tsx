import { useEffect } from "react";
import { View } from "react-native";
import { IDENTITY_QUERY_OPTIONS, isIdentityUnreachable } from "@/data/device/offline-session";
import { ADMIN_HOME, getPostAuthDestination, type StaffWorkspace } from "@/data/device/role-destinations";
import { unwrap } from "@/domain/replies";
import { replaceRoute, routeForDestination } from "@/frame/navigation";
import { useSignOut } from "@/frame/use-sign-out";
import { useMe } from "@/hooks/me";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { OfflineStartScreen } from "@/ui/brand/OfflineStartScreen";
import { SplashView } from "@/ui/brand/SplashView";
import { Text } from "@/ui/Text";
import { UserAvatar } from "@/ui/UserAvatar";

/** Holds the place of a staff workspace: says who is signed in, and sends anyone of another role home. */
export function AdminRoleStandIn({ role }: { role: StaffWorkspace; screen?: string }) {
  const { t } = useI18n();
  const signOut = useSignOut();
  const { data, error, isFetched, isFetching, refetch } = useMe(IDENTITY_QUERY_OPTIONS);
  const user = unwrap(data);
  const home = getPostAuthDestination(user);
  const isHere = home === ADMIN_HOME[role];
  const isUnreachable = isIdentityUnreachable(error);
  const isStranger = isFetched && !isHere && !(isUnreachable && !user);

  useEffect(() => {
    if (isStranger) replaceRoute(routeForDestination(home));
  }, [isStranger, home]);

  if (!user && isUnreachable)
    return <OfflineStartScreen onRetry={() => void refetch()} retrying={isFetching} />;
  if (!user || !isHere) return <SplashView />;
  return (
    <View className="flex-1 items-center justify-center gap-16 bg-m-bg p-24">
      <UserAvatar name={user.name} imageUrl={user.image} size={72} />
      <Text variant="h2">{user.name}</Text>
      <Text tone="secondary">{user.email}</Text>
      <Button variant="outlined" onPress={() => void signOut()}>
        {t("common.signOut")}
      </Button>
    </View>
  );
}
