import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { Button } from "./Button";
import { cn } from "./cn";
import { Dialog } from "./Dialog";
import { Icon } from "./Icon";
import { Pressable } from "./Pressable";
import { RowName } from "./row-name";
import { Text } from "./Text";

interface SectionHeaderProps {
  title: string;
  /** An explanation, which a small button beside the title opens. */
  info?: string;
  meta?: string;
  actionLabel?: string;
  onAction?: () => void;
  /** More controls, before the action. */
  extra?: ReactNode;
  className?: string;
}

function InfoButton({ title, info }: { title: string; info: string }) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Pressable
        pressScale="none"
        hitSlop={{ top: 15, bottom: 15, left: 8, right: 8 }}
        accessibilityLabel={info}
        onPress={() => setOpen(true)}
      >
        <Icon n="ph-info" s={15} className="text-m-muted" />
      </Pressable>
      <Dialog open={open} onClose={() => setOpen(false)} title={title}>
        <Text tone="secondary" className="text-15">
          {info}
        </Text>
      </Dialog>
    </>
  );
}

export function SectionHeader({
  title,
  info,
  meta,
  actionLabel,
  onAction,
  extra,
  className,
}: SectionHeaderProps) {
  const hasAction = Boolean(actionLabel && onAction);
  return (
    // On a narrow phone the title keeps its line, and what belongs to it stands below.
    <View className={cn("flex-row flex-wrap items-center justify-between gap-x-8 gap-y-2", className)}>
      <View className="min-w-0 shrink flex-row items-center gap-4">
        <Text variant="h6" accessibilityRole="header" numberOfLines={1} className="min-w-0 shrink">
          {title}
        </Text>
        {info ? <InfoButton title={title} info={info} /> : null}
      </View>
      {meta ? (
        <Text tone="secondary" className="shrink-0 font-semibold text-12">
          {meta}
        </Text>
      ) : null}
      {extra || hasAction ? (
        <RowName value={title}>
          <View className="flex-row items-center gap-4">
            {extra}
            {hasAction ? (
              <Button size="small" className="rounded-full" onPress={onAction}>
                {actionLabel}
              </Button>
            ) : null}
          </View>
        </RowName>
      ) : null}
    </View>
  );
}
