import { View } from "react-native";
import { useCalls } from "@/ui/workbench/Case";
import { OnboardingFlow } from "./OnboardingFlow";

/** The questions as a guest answers them. */
export default function OnboardingWizardBench() {
  const calls = useCalls();
  return (
    <View className="-mx-16 h-800">
      <OnboardingFlow guest onExit={calls("onExit")} onQuestionsDone={calls("onQuestionsDone")} />
    </View>
  );
}
