import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

const STEPS = [
  "billing.payouts.flow1",
  "billing.payouts.flow2",
  "billing.payouts.flow3",
  "billing.payouts.flow4",
] as const;

/** Explains how a client's payment reaches the company, once it is expanded. */
export function MoneyFlow() {
  const { t } = useI18n();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <View className="rounded-12 bg-m-action">
      <Pressable
        pressScale="none"
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        className="min-h-48 flex-row items-center gap-10 px-14 py-8"
      >
        <Icon n="ph-info" s={18} className="text-m-muted" />
        <Text className="min-w-0 flex-1 font-medium text-14">{t("billing.payouts.flowTitle")}</Text>
        <Icon n={isOpen ? "ph-caret-up" : "ph-caret-down"} s={16} className="text-m-muted" />
      </Pressable>
      {isOpen ? (
        <View className="gap-6 px-14 pb-14">
          {STEPS.map((step, index) => (
            <Text key={step} tone="secondary" className="text-13">
              {`${index + 1}. ${t(step)}`}
            </Text>
          ))}
        </View>
      ) : null}
    </View>
  );
}
