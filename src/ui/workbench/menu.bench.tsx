import { useState } from "react";
import { Button } from "../Button";
import { SelectField } from "../forms/SelectField";
import { Menu, type MenuProps } from "../menu/Menu";
import { Case, useCalls } from "./Case";

const LONG = "Copy this meal with all of its foods to every training day of the coming week";
const HOURS = Array.from({ length: 60 }, (_, index) => ({ value: index, label: `${index} minutes` }));

/** The size of a very long client list. */
const CLIENTS = Array.from({ length: 500 }, (_, index) => ({
  value: index,
  label: `${["Amira", "Ben", "Clara", "Deniz", "Emil"][Math.floor(index / 100)]} ${index + 1}${index % 50 === 7 ? `, ${LONG}` : ""}`,
}));

function Opener({ name, ...props }: { name: string } & Omit<MenuProps, "open">) {
  const calls = useCalls();
  const [open, setOpen] = useState(false);
  const close = () => {
    calls("onClose")();
    setOpen(false);
  };
  return (
    <>
      <Button variant="tonal" onPress={() => setOpen(true)}>
        {name}
      </Button>
      <Menu {...props} open={open} onClose={close} />
    </>
  );
}

export default function MenuBench() {
  const calls = useCalls();
  const [value, setValue] = useState(30);
  const [client, setClient] = useState(250);
  const action = (label: string) => ({ label, onPress: () => calls("onPress")(label) });
  return (
    <Case name="menu" className="flex-row flex-wrap gap-8">
      <Opener
        name="actions"
        title="This meal"
        items={[
          { ...action("Edit"), icon: "ph-pencil-simple" },
          { ...action("Messages"), icon: "ph-envelope-simple", badge: 3 },
          { ...action("No badge"), icon: "ph-copy", badge: 0 },
          { ...action(LONG), icon: "ph-copy", badge: "99+" },
          { ...action("Share"), icon: "ph-share-network", disabled: true },
          { ...action("Delete"), icon: "ph-trash", destructive: true },
        ]}
      />
      <Opener
        name="choices"
        selectedValue="active"
        items={[
          { value: "invited", label: "Invited" },
          { value: "active", label: "Active", disabled: true },
          { label: "Nothing happens" },
        ]}
      />
      <Opener
        name="many"
        title="Rest"
        selectedValue={value}
        items={HOURS.map((item) => ({ ...item, onPress: () => setValue(item.value) }))}
      />
      <SelectField label="Client" value={client} onChange={setClient} options={CLIENTS} />
    </Case>
  );
}
