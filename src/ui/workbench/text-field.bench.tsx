import { useState } from "react";
import { Button } from "../Button";
import { Icon } from "../Icon";
import { PlainTextInput } from "../PlainTextInput";
import { Sheet } from "../sheet/Sheet";
import { SheetHead } from "../sheet/SheetHead";
import { SheetScroll } from "../sheet/SheetScroll";
import { TextField } from "../TextField";
import { Case, useBenchValue, useCalls } from "./Case";

const LONG =
  "How you felt during the training, what went well and what your coach ought to know before the next one";

function Plain() {
  const calls = useCalls();
  const [name, setName] = useBenchValue("Sam", "onChangeText");
  return (
    <Case name="plain" className="gap-12">
      <TextField
        label="Name"
        value={name}
        onChangeText={setName}
        helperText="Shown to your coach"
        onFocus={() => calls("onFocus")()}
        onBlur={() => calls("onBlur")()}
      />
      <TextField label="Empty" placeholder="Write something" />
      <TextField size="small" placeholder="Small, without a label" />
      <TextField radius="pill" placeholder="Pill" startAdornment={<Icon n="ph-user" s={20} />} />
      <TextField label="Disabled" value="Not yours to change" disabled />
      <TextField label="Read only" value="https://example.com/invite" editable={false} isLeftToRight />
      <TextField label={LONG} value={LONG} helperText={LONG} />
    </Case>
  );
}

function Wrong() {
  return (
    <Case name="error" className="gap-12">
      <TextField label="Without words" value="abc" error />
      <TextField label="Helper as error" value="abc" error helperText="Enter a whole number" />
      <TextField label="Both lines" value="abc" error={LONG} helperText="Between 1 and 20" />
    </Case>
  );
}

function Numbers() {
  const [weight, setWeight] = useBenchValue("", "onChangeText");
  const [sets, setSets] = useBenchValue("3", "onChangeText");
  return (
    <Case name="numeric" className="gap-12">
      <TextField label="Weight" numeric value={weight} onChangeText={setWeight} suffix="kg" />
      <TextField
        label="Sets"
        numeric
        decimal={false}
        value={sets}
        onChangeText={setSets}
        startAdornment="×"
        endAdornment={<Icon n="ph-caret-down" s={16} />}
      />
      <TextField
        accessibilityLabel="Calories"
        numeric
        value="2150"
        inputClassName="text-center text-30 font-bold"
      />
    </Case>
  );
}

function Special() {
  const [password, setPassword] = useBenchValue("correct horse", "onChangeText");
  const [search, setSearch] = useBenchValue("oats", "onChangeText");
  return (
    <Case name="secure and search" className="gap-12">
      <TextField
        label="Password"
        value={password}
        onChangeText={setPassword}
        secureTextEntry
        revealable
        isLeftToRight
        startAdornment={<Icon n="ph-lock-simple" s={20} />}
      />
      <TextField
        search
        radius="pill"
        value={search}
        onChangeText={setSearch}
        accessibilityLabel="Search"
        startAdornment={<Icon n="ph-magnifying-glass" s={20} />}
      />
      <TextField search disabled value="Nothing to clear" />
    </Case>
  );
}

function Multiline() {
  const [note, setNote] = useBenchValue(LONG, "onChangeText");
  const [message, setMessage] = useBenchValue("", "onChangeText");
  return (
    <Case name="multiline" className="gap-12">
      <TextField label="Note" multiline minRows={3} value={note} onChangeText={setNote} />
      <TextField
        multiline
        minInputHeight={22}
        maxInputHeight={110}
        value={message}
        onChangeText={setMessage}
        placeholder="Message"
      />
    </Case>
  );
}

function InSheet() {
  const [open, setOpen] = useState(false);
  const [name, setName] = useBenchValue("", "onChangeText");
  return (
    <Case name="in a sheet">
      <Button onPress={() => setOpen(true)}>Open sheet</Button>
      <Sheet open={open} onClose={() => setOpen(false)}>
        <SheetHead title="Fields" onClose={() => setOpen(false)} />
        <SheetScroll contentContainerStyle={{ gap: 12, paddingBottom: 24 }}>
          <TextField label="In the sheet" value={name} onChangeText={setName} />
          <TextField label="Second" multiline value="" />
        </SheetScroll>
      </Sheet>
    </Case>
  );
}

function Bare() {
  const [title, setTitle] = useBenchValue("Upper body", "onChangeText");
  return (
    <Case name="bare" className="gap-12">
      <PlainTextInput
        aria-label="Title"
        value={title}
        onChangeText={setTitle}
        className="font-semibold text-20"
      />
      <PlainTextInput aria-label="Reps" keyboardType="decimal-pad" placeholder="8" className="text-center" />
    </Case>
  );
}

export default function TextFieldBench() {
  return (
    <>
      <Plain />
      <Wrong />
      <Numbers />
      <Special />
      <Multiline />
      <Bare />
      <InSheet />
    </>
  );
}
