import { useState } from "react";
import { View } from "react-native";
import { AuthHeader } from "../sign-in/AuthHeader";
import { AuthShell } from "../sign-in/AuthShell";
import { BarGhostButton } from "../sign-in/BarGhostButton";
import { BarPillButton } from "../sign-in/BarPillButton";
import { BrandBar } from "../sign-in/BrandBar";
import type { StepDirection } from "../sign-in/SlidingStep";
import { StepDashes } from "../sign-in/StepDashes";
import { Text } from "../Text";
import { Case, useCalls } from "./Case";

const LAST = 4;
const BACK = "Back";
const NEXT = "Continue";
const LONG =
  "We ask this so that your plan fits you from the first day. You can change every answer later, and nobody but your coach sees it.";

function Wizard({ align }: { align: "center" | "top" }) {
  const [step, setStep] = useState({ index: 0, direction: "forward" as StepDirection });
  const go = (direction: StepDirection) =>
    setStep({ index: step.index + (direction === "back" ? -1 : 1), direction });
  const isFirst = step.index === 0;
  return (
    <AuthShell
      header={<AuthHeader dashes={<StepDashes count={LAST + 1} index={step.index} />} />}
      footer={
        <BrandBar
          start={
            isFirst ? null : (
              <BarGhostButton startIcon onPress={() => go("back")}>
                {BACK}
              </BarGhostButton>
            )
          }
          end={
            <BarPillButton disabled={step.index === LAST} onPress={() => go("forward")}>
              {NEXT}
            </BarPillButton>
          }
        />
      }
      animateKey={`step ${step.index}`}
      animateDirection={step.direction}
      align={align}
      withLocaleSwitcher={isFirst}
    >
      <Text variant="h4" className="text-center">
        {`Step ${step.index + 1}`}
      </Text>
      <Text tone="secondary" className="text-center">
        {LONG}
      </Text>
    </AuthShell>
  );
}

export default function AuthBench() {
  const calls = useCalls();
  return (
    <>
      <Case name="wizard" className="h-700">
        <Wizard align="center" />
      </Case>
      <Case name="from the top" className="h-560">
        <Wizard align="top" />
      </Case>
      <Case name="bar" className="gap-8">
        <BrandBar end={<BarPillButton onPress={calls("onPress")}>{NEXT}</BarPillButton>} />
        <BrandBar start={<BarGhostButton onPress={calls("onPress")}>{BACK}</BarGhostButton>} />
      </Case>
      <Case name="dashes" className="gap-12">
        {[-1, 2, 9].map((index) => (
          <View key={index}>
            <StepDashes count={5} index={index} />
          </View>
        ))}
      </Case>
    </>
  );
}
