import { StepFlow } from "../StepFlow";
import { Text } from "../Text";
import { Case, useBenchValue } from "./Case";

const wait = () => new Promise((done) => setTimeout(done, 1500));

/** A form in three steps; the last one takes a moment. */
export default function StepFlowBench() {
  const [index, setIndex] = useBenchValue(1);
  const step = (key: string) => ({
    key,
    label: key,
    content: <Text className="py-40">{`All about ${key}`}</Text>,
  });
  return (
    <Case name="steps">
      <StepFlow
        fill={false}
        steps={[
          step("Muscles"),
          step("Equipment at home"),
          { ...step("Review"), nextLabel: "Finish", onNext: wait },
        ]}
        index={index}
        onIndexChange={setIndex}
      />
    </Case>
  );
}
