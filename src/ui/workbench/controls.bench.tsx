import { Checkbox } from "../Checkbox";
import { CircularProgress } from "../CircularProgress";
import { LinearProgress } from "../LinearProgress";
import { Radio } from "../Radio";
import { StepperInput } from "../StepperInput";
import { Switch } from "../Switch";
import { Case, useBenchValue, useCalls } from "./Case";

const LONG = "Remind me of my training in the evening, but only on days on which I haven't trained yet";

function Steppers() {
  const calls = useCalls();
  const [weight, setWeight] = useBenchValue(72.5);
  const [minutes, setMinutes] = useBenchValue(30);
  return (
    <>
      <Case name="stepper">
        <StepperInput
          value={weight}
          onChange={setWeight}
          unitLabel="kg"
          onValueTap={calls("onValueTap")}
          decreaseLabel="Less weight"
          increaseLabel="More weight"
        />
      </Case>
      <Case name="stepper compact" className="w-200">
        <StepperInput
          compact
          value={minutes}
          onChange={setMinutes}
          step={5}
          fastStep={10}
          fastestStep={15}
          min={5}
          max={600}
          decimals={0}
          decreaseLabel="Fewer minutes"
          increaseLabel="More minutes"
        />
      </Case>
      <Case name="stepper disabled">
        <StepperInput disabled value={12} onChange={setWeight} formatValue={(value) => `${value} reps`} />
      </Case>
    </>
  );
}

export default function ControlsBench() {
  const [on, setOn] = useBenchValue(true);
  const [choice, setChoice] = useBenchValue("a");
  const [percent, setPercent] = useBenchValue(40);
  return (
    <>
      <Case name="switch" className="flex-row gap-16">
        <Switch checked={on} onChange={setOn} accessibilityLabel="Reminders" />
        <Switch checked={!on} onChange={(next) => setOn(!next)} accessibilityLabel="Silence" />
        <Switch checked disabled />
        <Switch disabled />
      </Case>
      <Case name="checkbox" className="gap-12">
        <Checkbox checked={on} onChange={setOn} label={LONG} />
        <Checkbox checked={!on} onChange={(next) => setOn(!next)} label="Round" round />
        <Checkbox checked disabled label="Disabled" />
        <Checkbox checked={on} onChange={setOn} />
      </Case>
      <Case name="radio" className="gap-12">
        <Radio checked={choice === "a"} onChange={() => setChoice("a")} label="Metric" />
        <Radio checked={choice === "b"} onChange={() => setChoice("b")} label="Imperial" />
        <Radio disabled label="Disabled" />
      </Case>
      <Case name="progress" className="gap-12">
        <LinearProgress value={percent} />
        <LinearProgress value={140} height={8} barClassName="bg-success" trackClassName="bg-m-selected" />
        <LinearProgress value={-10} />
        <StepperInput
          value={percent}
          onChange={setPercent}
          step={20}
          decimals={0}
          min={0}
          max={100}
          compact
        />
      </Case>
      <Case name="busy" className="flex-row gap-16">
        <CircularProgress />
        <CircularProgress size={36} color="#378ADD" />
      </Case>
      <Steppers />
    </>
  );
}
