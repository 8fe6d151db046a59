import { Button } from "../Button";
import { Case, useBenchValue, useCalls } from "../workbench/Case";
import { MultiValueInput, type MultiValueInputProps } from "./MultiValueInput";
import { SettingsCard } from "./SettingsCard";
import { ToggleRow } from "./ToggleRow";

const LONG = "Everything that helps people over fifty who have never lifted anything before";
const SPORTS = ["running", "cycling", "swimming", "yoga", "boxing", "tennis", "football"];

function Sports({ start, ...rest }: { start: string[] } & Partial<MultiValueInputProps>) {
  const [value, setValue] = useBenchValue(start);
  return <MultiValueInput title="Sports" options={SPORTS} value={value} onChange={setValue} {...rest} />;
}

function Listed({ start, ...rest }: { start: boolean; isFirst?: boolean; disabled?: boolean }) {
  const [checked, setChecked] = useBenchValue(start);
  return <ToggleRow label="Listed" hint={LONG} checked={checked} onChange={setChecked} {...rest} />;
}

/** What the settings pages of the staff are made of. */
export default function SettingsControlsBench() {
  const calls = useCalls();
  return (
    <>
      <Case name="several values" className="gap-12">
        <Sports start={[]} />
        <Sports start={["yoga", "Climbing"]} />
        <Sports start={["running", LONG, "yoga", "boxing", "tennis"]} />
        <Sports start={["yoga"]} allowFreeText={false} />
      </Case>
      <Case name="card">
        <SettingsCard
          title="Visibility"
          hint={LONG}
          action={
            <Button size="small" onPress={calls("onPress")}>
              Help
            </Button>
          }
        >
          <Listed start isFirst />
          <Listed start={false} />
          <Listed start disabled />
        </SettingsCard>
      </Case>
    </>
  );
}
