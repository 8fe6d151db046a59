import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "./Button";
import { cn } from "./cn";
import { Text } from "./Text";
import { useRetry } from "./use-retry";

export interface LoadFailedProps {
  /** What could not be read, in a sentence. */
  text: string;
  onRetry: () => unknown;
  /** A try that was asked for elsewhere is under way. */
  retrying?: boolean;
  /** The way out, where nothing else leads there. */
  onClose?: () => void;
  className?: string;
}

/** Stands where something should be that could not be read. */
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
