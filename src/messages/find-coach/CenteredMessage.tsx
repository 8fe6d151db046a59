import { View } from "react-native";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

export interface CenteredMessageProps {
  title: string;
  body?: string;
  actionLabel?: string;
  onAction?: () => void;
}

/** A centred message for a screen without other content. */
export function CenteredMessage({ title, body, actionLabel, onAction }: CenteredMessageProps) {
  return (
    <View className="flex-1 items-center justify-center gap-8 px-24">
      <Text variant="h3" className="text-center font-bold">
        {title}
      </Text>
      {body ? (
        <Text tone="secondary" className="text-center">
          {body}
        </Text>
      ) : null}
      {actionLabel ? (
        <Button variant="contained" size="large" onPress={onAction} className="mt-12">
          {actionLabel}
        </Button>
      ) : null}
    </View>
  );
}
