import { useState } from "react";
import { TextInput } from "react-native";
import { Button } from "../Button";
import { ConfirmDialog, type ConfirmDialogProps } from "../ConfirmDialog";
import { Dialog } from "../Dialog";
import { toast } from "../notices/toast";
import { RestartForLanguageDialog } from "../RestartForLanguageDialog";
import { Text } from "../Text";
import { Case, useCalls } from "./Case";

const LONG =
  "Your plans, your workouts, your meals and every photo will be deleted for good. Your coach keeps nothing of it either. This can't be taken back, not even by us.";
const OK = "OK";

const CONFIRMATIONS: [string, Omit<ConfirmDialogProps, "open">][] = [
  ["plain", { title: "Leave the workout?" }],
  [
    "delete",
    { title: "Delete this meal?", body: LONG, message: "unseen", icon: "ph-trash", destructive: true },
  ],
  ["delayed", { title: "Delete your account?", message: LONG, destructive: true, confirmDelaySeconds: 5 }],
  ["busy", { title: "Leaving", icon: "ph-sign-out", busy: true, busyLabel: "One moment" }],
  ["endless", { title: LONG, body: LONG.repeat(12), confirmLabel: LONG, cancelLabel: LONG }],
];

function Opener({
  name,
  children,
}: {
  name: string;
  children: (open: boolean, close: () => void) => React.ReactNode;
}) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button variant="tonal" onPress={() => setOpen(true)}>
        {name}
      </Button>
      {children(open, () => setOpen(false))}
    </>
  );
}

export default function DialogBench() {
  const calls = useCalls();
  const reporting = (call: string, close: () => void) => () => {
    calls(call)();
    close();
  };
  return (
    <>
      <Case name="confirm" className="flex-row flex-wrap gap-8">
        {CONFIRMATIONS.map(([name, props]) => (
          <Opener key={name} name={name}>
            {(open, close) => (
              <ConfirmDialog
                {...props}
                open={open}
                onConfirm={reporting("onConfirm", close)}
                onCancel={reporting("onCancel", close)}
              />
            )}
          </Opener>
        ))}
      </Case>
      <Case name="dialog" className="flex-row flex-wrap gap-8">
        <Opener name="form">
          {(open, close) => (
            <Dialog
              open={open}
              onClose={reporting("onClose", close)}
              title="Rename"
              actions={<Button onPress={() => toast.error("The name is taken")}>Save</Button>}
            >
              <TextInput aria-label="Name" className="rounded-input border border-border p-12 text-ink" />
            </Dialog>
          )}
        </Opener>
        <Opener name="firm">
          {(open, close) => (
            <Dialog
              open={open}
              dismissable={false}
              onClose={calls("onClose")}
              actions={<Button onPress={reporting("onPress", close)}>{OK}</Button>}
            >
              <Text>{LONG}</Text>
            </Dialog>
          )}
        </Opener>
        <Opener name="restart">
          {(open, close) => <RestartForLanguageDialog open={open} onClose={close} />}
        </Opener>
      </Case>
    </>
  );
}
