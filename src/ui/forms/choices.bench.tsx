import { View } from "react-native";
import { Icon } from "../Icon";
import { Text } from "../Text";
import { Case, useBenchValue, useCalls } from "../workbench/Case";
import { Badge } from "./Badge";
import { Chip, type ChipColor } from "./Chip";
import { ChoiceRow } from "./ChoiceRow";
import { NumberField } from "./NumberField";
import { SegmentTabs } from "./SegmentTabs";
import { Select } from "./Select";
import { SelectField } from "./SelectField";
import { Skeleton } from "./Skeleton";
import type { SelectOption } from "./select-option";
import { ToggleGroup } from "./ToggleGroup";

const GOALS: SelectOption<number>[] = [
  { value: 0, label: "Lose weight", icon: "ph-arrow-down" },
  { value: 1, label: "Build muscle", icon: "ph-barbell" },
  { value: 2, label: "Get through the winter without losing what the summer has brought" },
];
const RANGES = [
  { value: "week", label: "Week" },
  { value: "month", label: "Month" },
  { value: "year", label: "الكل" },
];
const ZIELE = [
  { value: 0, label: "Abnehmen" },
  { value: 1, label: "Muskelaufbau" },
  { value: 2, label: "Gewicht halten" },
];
const COLORS: ChipColor[] = ["default", "primary", "success", "error", "info", "warning"];

function Selects() {
  const [goal, setGoal] = useBenchValue(1);
  return (
    <>
      <Case name="select" className="items-start gap-12">
        <Select value={goal} options={GOALS} onChange={setGoal} accessibilityLabel="Goal" />
        <Select
          value={goal}
          options={GOALS}
          onChange={setGoal}
          title="Your goal"
          renderValue={(value) => `Goal ${value + 1}`}
          textClassName="font-semibold text-16"
          showCaret={false}
          trailing={<Icon n="ph-barbell" s={16} />}
        />
        <Select value={7} options={GOALS} onChange={setGoal} accessibilityLabel="Unknown" />
        <Select value={0} options={GOALS} onChange={setGoal} disabled />
      </Case>
      <Case name="select field" className="gap-12">
        <SelectField label="Goal" value={goal} options={GOALS} onChange={setGoal} />
        <SelectField label="Small" size="small" value={2} options={GOALS} onChange={setGoal} />
        <SelectField label="Disabled" disabled value={0} options={GOALS} onChange={setGoal} />
        <SelectField value={-1} options={GOALS} onChange={setGoal} />
      </Case>
    </>
  );
}

function BodyData() {
  const [weight, setWeight] = useBenchValue("300.5");
  const [height, setHeight] = useBenchValue("");
  const [level, setLevel] = useBenchValue("advanced");
  return (
    <Case name="body data" className="gap-16">
      <View className="flex-row gap-12">
        <NumberField
          label="Weight (kg)"
          value={weight}
          onChange={setWeight}
          invalid={Number(weight) > 300}
          className="flex-1"
        />
        <NumberField
          label="Height (cm)"
          value={height}
          onChange={setHeight}
          placeholder="170"
          className="flex-1"
        />
      </View>
      <ChoiceRow
        label="Activity"
        options={["beginner", "intermediate", "advanced", "expert"]}
        value={level}
        onChange={setLevel}
        labelFor={(option) => `${option} level`}
      />
    </Case>
  );
}

function Segments() {
  const [range, setRange] = useBenchValue("week");
  const [goal, setGoal] = useBenchValue(0);
  return (
    <>
      <Case name="toggle group" className="gap-12">
        <ToggleGroup options={RANGES} value={range} onChange={setRange} />
        <ToggleGroup options={RANGES} value={range} onChange={setRange} size="small" />
        <ToggleGroup options={GOALS} value={goal} onChange={setGoal} />
        <ToggleGroup options={ZIELE} value={goal} onChange={setGoal} />
        <ToggleGroup options={ZIELE} value={goal} onChange={setGoal} size="small" className="w-260" />
        <ToggleGroup options={RANGES} value={range} onChange={setRange} fullWidth={false} className="w-240" />
      </Case>
      <Case name="segment tabs" className="gap-12">
        <SegmentTabs options={RANGES} value={range} onChange={setRange} accessibilityLabel="Range" />
        <SegmentTabs options={GOALS} value={goal} onChange={setGoal} fontSize={14} />
      </Case>
    </>
  );
}

function Chips() {
  const calls = useCalls();
  const [on, setOn] = useBenchValue(true, "onPress");
  return (
    <Case name="chip" className="flex-row flex-wrap gap-8">
      {COLORS.map((color) => (
        <Chip key={color} label={color} color={color} icon="ph-fire" />
      ))}
      {COLORS.map((color) => (
        <Chip key={color} label={color} color={color} size="small" icon="ph-fire" />
      ))}
      <Chip label="Without nuts" selected={on} onPress={() => setOn(!on)} onDelete={calls("onDelete")} />
      <Chip label="Selected" color="error" size="small" selected onDelete={calls("onDelete")} />
      <Chip label={GOALS[2]?.label ?? ""} onPress={calls("onPress")} onDelete={calls("onDelete")} />
    </Case>
  );
}

const Bell = () => <Icon n="ph-bell" s={28} />;

export default function ChoicesBench() {
  return (
    <>
      <Selects />
      <BodyData />
      <Segments />
      <Chips />
      <Case name="badge" className="flex-row gap-32 pt-8">
        <Badge count={0}>
          <Bell />
        </Badge>
        <Badge count={5}>
          <Bell />
        </Badge>
        <Badge count={100} color="primary">
          <Bell />
        </Badge>
        <Badge count={12} max={9} color="info" className="-end-2 -top-2">
          <Bell />
        </Badge>
        <Badge count={5} dot>
          <Bell />
        </Badge>
      </Case>
      <Case name="badge in a column">
        <Badge count={5}>
          <Bell />
        </Badge>
      </Case>
      <Case name="skeleton" className="gap-8">
        <View className="flex-row items-center gap-12">
          <Skeleton circle width={40} height={40} />
          <Skeleton width="40%" height={16} />
        </View>
        <Skeleton height={80} className="rounded-20" />
        <Text tone="secondary">Loaded</Text>
      </Case>
    </>
  );
}
