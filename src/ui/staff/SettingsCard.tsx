import type { ReactNode } from "react";
import { View } from "react-native";
import { Paper } from "../Paper";
import { Text } from "../Text";

export interface SettingsCardProps {
  title?: string;
  hint?: string;
  /** Shown at the end of the title's row. */
  action?: ReactNode;
  children?: ReactNode;
}

/** The card that groups the fields of a settings page. */
export function SettingsCard({ title, hint, action, children }: SettingsCardProps) {
  return (
    <Paper className="gap-12 border border-m-divider p-16">
      {title || hint || action ? (
        <View className="flex-row items-start gap-12">
          <View className="min-w-0 flex-1 gap-2">
            {title ? (
              <Text accessibilityRole="header" className="font-bold text-18">
                {title}
              </Text>
            ) : null}
            {hint ? (
              <Text tone="secondary" className="text-13">
                {hint}
              </Text>
            ) : null}
          </View>
          {action}
        </View>
      ) : null}
      {children}
    </Paper>
  );
}
