import type { ReactNode } from "react";
import { View } from "react-native";
import { Button } from "./Button";
import { useHasLargeFont } from "./font-scaling";
import { Icon } from "./Icon";
import { Text } from "./Text";

export interface ConnectionRowProps {
  icon: ReactNode;
  name: string;
  statusLabel: string;
  isConnected?: boolean;
  /** Without it the row has no button, and a tick once it is connected. */
  actionLabel?: string;
  isBusy?: boolean;
  isDisabled?: boolean;
  onAction?: () => void;
}

/** A service that can be linked to the account, with its status. */
export function ConnectionRow({
  icon,
  name,
  statusLabel,
  isConnected = false,
  actionLabel,
  isBusy,
  isDisabled,
  onAction,
}: ConnectionRowProps) {
  const hasLargeLetters = useHasLargeFont();
  return (
    // Beside a long text there is no room for the button: it goes below.
    <View className="flex-row flex-wrap items-center justify-end gap-12 px-16 py-12">
      <View className="max-w-full grow flex-row items-center gap-12">
        <View className="size-40 items-center justify-center rounded-12 bg-white">{icon}</View>
        <View className="min-w-0 shrink">
          <Text numberOfLines={1} className="font-semibold text-15">
            {name}
          </Text>
          <Text tone="secondary" numberOfLines={hasLargeLetters ? undefined : 2} className="text-13">
            {statusLabel}
          </Text>
        </View>
      </View>
      {actionLabel ? (
        <Button
          size="small"
          variant={isConnected ? "tonal" : "contained"}
          loading={isBusy}
          disabled={isDisabled}
          accessibilityLabel={`${actionLabel}, ${name}`}
          onPress={onAction}
        >
          {actionLabel}
        </Button>
      ) : isConnected ? (
        <Icon n="ph-check-circle" filled s={22} className="text-brand" />
      ) : null}
    </View>
  );
}
