import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { textOr } from "@/i18n/translate";
import { Text } from "@/ui/Text";

interface GuideStepsProps {
  /** The prefix of its text keys. */
  texts: string;
  count: number;
}

/** Short numbered instructions. Steps without a text are skipped. */
export function GuideSteps({ texts, count }: GuideStepsProps) {
  const { t } = useI18n();
  const steps = Array.from({ length: count }, (_, index) => textOr(t, `${texts}.step${index + 1}`, ""));
  return (
    <View className="gap-8">
      {steps.filter(Boolean).map((text, index) => (
        <Text key={text} className="text-14">
          {`${index + 1}. ${text}`}
        </Text>
      ))}
    </View>
  );
}
