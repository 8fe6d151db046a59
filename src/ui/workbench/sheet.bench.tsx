import { useState } from "react";
import { TextInput, View } from "react-native";
import { Button } from "../Button";
import { Card } from "../Card";
import { CardContent } from "../CardContent";
import { toast } from "../notices/toast";
import { PlainTextInput } from "../PlainTextInput";
import { FormSheet } from "../sheet/FormSheet";
import { Sheet, type SheetProps } from "../sheet/Sheet";
import { SheetFooter } from "../sheet/SheetFooter";
import { SheetHead } from "../sheet/SheetHead";
import { SheetScroll } from "../sheet/SheetScroll";
import { Text } from "../Text";
import { TextField } from "../TextField";
import { useIsStaffSurface } from "../theme/StaffSurface";
import { useRetainedValue } from "../use-retained-value";
import { Case, useBenchValue, useCalls } from "./Case";

const LONG = "What you ate this morning, with everything that was in it and what it weighed";
const FIELDS = Array.from({ length: 14 }, (_, index) => `Field ${index + 1}`);

function Field({ label }: { label: string }) {
  const [text, setText] = useState("");
  return (
    <View className="gap-4 py-8">
      <Text variant="label">{label}</Text>
      <TextInput
        aria-label={label}
        value={text}
        onChangeText={setText}
        className="rounded-input border border-border p-12 text-ink"
      />
    </View>
  );
}

/** A form in a sheet, with a picker that opens over it. */
function Form({ close }: { close: () => void }) {
  const [picking, setPicking] = useState(false);
  const [unit, setUnit] = useBenchValue("kg");
  const choose = (next: string) => {
    setUnit(next);
    setPicking(false);
  };
  return (
    <>
      <Button variant="tonal" className="my-12" onPress={() => setPicking(true)}>
        {`Unit ${unit}`}
      </Button>
      {FIELDS.map((label) => (
        <Field key={label} label={label} />
      ))}
      <SheetFooter>
        <Button variant="contained" fullWidth onPress={close}>
          {`Save in ${unit}`}
        </Button>
      </SheetFooter>
      <Sheet open={picking} onClose={() => setPicking(false)}>
        <SheetHead title="Unit" onClose={() => setPicking(false)} />
        {["kg", "lb", "st"].map((name) => (
          <Button key={name} color="inherit" onPress={() => choose(name)}>
            {name}
          </Button>
        ))}
      </Sheet>
    </>
  );
}

function Surroundings() {
  const isStaff = useIsStaffSurface();
  return (
    <Card>
      <CardContent>
        <Text>{isStaff ? "On a staff surface" : "On an ordinary surface"}</Text>
      </CardContent>
    </Card>
  );
}

function Opener({ name, scrolls, ...props }: { name: string; scrolls?: boolean } & Partial<SheetProps>) {
  const calls = useCalls();
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  const onClose = () => {
    calls("onClose")(name);
    close();
  };
  const body = (
    <>
      <Surroundings />
      <Form close={close} />
    </>
  );
  return (
    <>
      <Button variant="tonal" onPress={() => setOpen(true)}>
        {name}
      </Button>
      <Sheet {...props} open={open} onClose={onClose}>
        <SheetHead title={name} onClose={close} />
        {props.children ?? (scrolls ? <SheetScroll>{body}</SheetScroll> : body)}
      </Sheet>
    </>
  );
}

/** While it saves, nobody can close it. */
function Busy() {
  const calls = useCalls();
  const [open, setOpen] = useState(false);
  const [busy, setBusy] = useState(false);
  const close = () => {
    calls("onClose")("busy");
    setOpen(false);
  };
  const save = () => {
    setBusy(true);
    setTimeout(() => setBusy(false), 3000);
  };
  return (
    <>
      <Button variant="tonal" onPress={() => setOpen(true)}>
        busy
      </Button>
      <Sheet open={open} onClose={close} locked={busy}>
        <SheetHead title="Closes when it's done" onClose={close} disabled={busy} />
        <Button variant="contained" fullWidth loading={busy} onPress={save}>
          Save for 3 seconds
        </Button>
      </Sheet>
    </>
  );
}

const DAYS = ["Push", "Pull"];

/** The form keeps its day while it closes, and is remounted for each opening. */
function Rename() {
  const [day, setDay] = useState<string | null>(null);
  const { shown, opening } = useRetainedValue(day);
  return (
    <>
      {DAYS.map((name) => (
        <Button key={name} variant="tonal" onPress={() => setDay(name)}>
          {`Rename ${name}`}
        </Button>
      ))}
      {shown ? (
        <RenameForm key={opening} open={day !== null} name={shown} onClose={() => setDay(null)} />
      ) : null}
    </>
  );
}

function RenameForm({ open, name, onClose }: { open: boolean; name: string; onClose: () => void }) {
  const calls = useCalls();
  const [text, setText] = useState(name);
  const [saving, setSaving] = useState(false);
  const save = () => {
    setSaving(true);
    setTimeout(() => {
      calls("saved")(text);
      onClose();
    }, 1000);
  };
  return (
    <FormSheet
      open={open}
      onClose={onClose}
      title={`Rename ${name}`}
      primaryLabel="Save"
      onPrimary={save}
      primaryDisabled={!text.trim()}
      primaryLoading={saving}
    >
      <TextField label="Name" value={text} onChangeText={setText} />
      <PlainTextInput
        aria-label="Title"
        value={text}
        onChangeText={setText}
        placeholder="A name for the day"
        className="mt-16 text-center font-bold text-20"
      />
    </FormSheet>
  );
}

/** Closed by its owner and wanted again at once, three times over. */
function Restless() {
  const calls = useCalls();
  const [open, setOpen] = useState(false);
  const restless = async () => {
    for (const [next, wait] of [
      [true, 500],
      [false, 80],
      [true, 10],
      [false, 10],
      [true, 1200],
    ] as const) {
      setOpen(next);
      await new Promise((done) => setTimeout(done, wait));
    }
    calls("settled")();
  };
  const close = () => {
    calls("onClose")("restless");
    setOpen(false);
  };
  return (
    <>
      <Button variant="tonal" onPress={restless}>
        restless
      </Button>
      <Sheet open={open} onClose={close}>
        <SheetHead title="Still here" />
      </Sheet>
    </>
  );
}

/** Unmounted while it is still rising. */
function Fleeting() {
  const [there, setThere] = useState(false);
  const flash = () => {
    setThere(true);
    setTimeout(() => setThere(false), 120);
  };
  return (
    <>
      <Button variant="tonal" onPress={flash}>
        fleeting
      </Button>
      {there ? (
        <Sheet open>
          <SheetHead title="Hardly seen" />
        </Sheet>
      ) : null}
    </>
  );
}

export default function SheetBench() {
  const calls = useCalls();
  return (
    <>
      <Case name="sheet" className="flex-row flex-wrap gap-8">
        <Opener name="low">
          <Text>{LONG}</Text>
        </Opener>
        <Opener name="low with a footer">
          <Text>{LONG}</Text>
          <SheetFooter>
            <Button variant="contained" fullWidth onPress={calls("footer")}>
              Save
            </Button>
          </SheetFooter>
        </Opener>
        <Opener name="still" scrollable={false} contentClassName="gap-24">
          <Text>{LONG}</Text>
        </Opener>
        <Opener name="content" />
        <Opener name="tall" tall />
        <Opener name="tall fit" tall fit>
          <Text>{LONG}</Text>
        </Opener>
        <Opener name="full" full />
        <Opener name="half" half scrolls scrollable={false} />
        <Opener name="height" height={300} />
        <Opener name="screen" screen scrolls />
        <Busy />
        <Rename />
        <Restless />
        <Fleeting />
        <Opener name="notice" screen>
          <Button onPress={() => toast.success("Over the page")}>{LONG}</Button>
        </Opener>
      </Case>
      <Case name="head">
        <SheetHead title="Title" />
        <SheetHead title={LONG} onBack={calls("onBack")} onClose={calls("onClose")} />
        <SheetHead title="Back only" onBack={calls("onBack")} />
        <SheetHead title="Disabled" disabled onBack={calls("onBack")} onClose={calls("onClose")} />
        <SheetHead
          titleNode={<Button size="small">Monday</Button>}
          onClose={calls("onClose")}
          end={<Button size="small">Edit</Button>}
        />
        <SheetHead title={LONG} onClose={calls("onClose")} end={<Button size="small">Edit</Button>} />
      </Case>
    </>
  );
}
