import { View } from "react-native";
import { Icon } from "../Icon";
import type { IconName } from "../icon-names";
import { Paper } from "../Paper";
import { Text } from "../Text";
import { AdminButton } from "./AdminButton";

export interface AdminEmptyStateProps {
  icon?: IconName;
  title: string;
  body?: string;
  actionLabel?: string;
  onAction?: () => void;
}

export function AdminEmptyState({
  icon = "ph-folders",
  title,
  body,
  actionLabel,
  onAction,
}: AdminEmptyStateProps) {
  return (
    <Paper className="items-center justify-center gap-10 px-24 py-32">
      <View className="h-56 w-56 items-center justify-center rounded-full bg-m-action">
        <Icon n={icon} s={26} className="text-m-muted" />
      </View>
      <Text className="text-center font-semibold text-16">{title}</Text>
      {body ? (
        <Text tone="secondary" className="text-center text-14">
          {body}
        </Text>
      ) : null}
      {actionLabel && onAction ? (
        <AdminButton variant="primary" className="mt-6" onPress={onAction}>
          {actionLabel}
        </AdminButton>
      ) : null}
    </Paper>
  );
}
