import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { copyText } from "@/platform/clipboard";
import { IconButton } from "@/ui/IconButton";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";

export interface CopyRowProps {
  label: string;
  value: string;
  /** If it differs from what is shown. */
  copyValue?: string;
  /** Reads from left to right also in Arabic. */
  isLatin?: boolean;
}

/** One line of bank details with a button to copy it. */
export function CopyRow({ label, value, copyValue = value, isLatin = false }: CopyRowProps) {
  const { t } = useI18n();
  const copy = async () => {
    if (await copyText(copyValue)) toast.success(t("mobile.billPayment.copied", { label }));
  };
  return (
    <View className="flex-row items-center gap-8 rounded-14 border border-m-divider py-8 ps-16 pe-8">
      <View className="min-w-0 flex-1">
        <Text tone="secondary" className="text-12">
          {label}
        </Text>
        <Text selectable className="font-semibold text-16">
          {isLatin ? `\u2066${value}\u2069` : value}
        </Text>
      </View>
      <IconButton
        n="ph-copy"
        s={18}
        size={40}
        accessibilityLabel={t("mobile.billPayment.copy", { label })}
        onPress={() => void copy()}
      />
    </View>
  );
}
