import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "./Button";
import { cn } from "./cn";
import { Text } from "./Text";
import { useRetry } from "./use-retry";

export interface LoadFailedProps {
  /** What couldn't be loaded, in a sentence. */
  text: string;
  onRetry: () => unknown;
  /** A retry that was started elsewhere is in flight. */
  retrying?: boolean;
  /** Adds a close button, for places without another way out. */
  onClose?: () => void;
  className?: string;
}

/** The error state of something that couldn't be loaded, with "Try again". */
export function LoadFailed({ text, onRetry, retrying = false, onClose, className }: LoadFailedProps) {
  const { t } = useI18n();
  const { isRetrying, retry } = useRetry(onRetry);
  return (
    <View role="alert" className={cn("items-center gap-12 py-24", className)}>
      <Text variant="body-sm" tone="secondary" className="text-center">
        {text}
      </Text>
      <View className="flex-row flex-wrap justify-center gap-12">
        {onClose ? (
          <Button variant="outlined" size="small" onPress={onClose}>
            {t("common.close")}
          </Button>
        ) : null}
        <Button variant="outlined" size="small" disabled={retrying || isRetrying} onPress={retry}>
          {t("offline.retry")}
        </Button>
      </View>
    </View>
  );
}
