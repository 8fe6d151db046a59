import { numberRange } from "@/domain/onboarding/number-range";
import { Case, useBenchValue } from "@/ui/workbench/Case";
import { ChoiceStack } from "./ChoiceStack";
import { GoalCards } from "./GoalCards";
import { PageHeading } from "./PageHeading";
import { WheelPicker } from "./WheelPicker";

const WEIGHTS = numberRange(35, 200, 0.5);
const OPTIONS = [
  { id: "cloud", label: "Cloud", description: "Safe and synced on all your devices." },
  { id: "device", label: "This device only", description: "Stays on this phone. No backup." },
];
const PILLS = OPTIONS.map(({ id, label }) => ({ id, label }));

function Wheel({ start }: { start: number }) {
  const [value, change] = useBenchValue(start);
  return <WheelPicker values={WEIGHTS} value={value} onChange={change} unit="kg" ariaLabel="Weight" />;
}

export default function OnboardingControlsBench() {
  const [choice, choose] = useBenchValue("cloud");
  return (
    <>
      <Case name="heading" className="gap-24">
        <PageHeading eyebrow="Hi, Emma" title="What do you weigh?" hint="You can change this later." />
        <PageHeading title="What do you weigh?" />
      </Case>
      <Case name="wheel">
        <Wheel start={75} />
      </Case>
      <Case name="number that isn't in the list">
        <Wheel start={75.3} />
      </Case>
      <Case name="stack" className="gap-24">
        <ChoiceStack options={PILLS} value={choice} onChange={choose} ariaLabel="Storage" />
        <ChoiceStack options={OPTIONS} value={choice} onChange={choose} ariaLabel="Storage" />
      </Case>
      <Case name="goals">
        <GoalCards options={OPTIONS} value={choice} onChange={choose} ariaLabel="Goal" />
      </Case>
    </>
  );
}
