import { type NoticeKind, notice } from "@/platform/notice";
import { PlatformText } from "@/platform/text/platform-text";
import { Button } from "../Button";
import { toast } from "../notices/toast";
import { Case, useCalls } from "./Case";

const KINDS: NoticeKind[] = ["success", "error", "warning", "info"];
const LONG = "The connection broke before everything had arrived, so your meal waits on this phone";
const ARABIC = "تم حفظ وجبتك";

export default function NoticesBench() {
  const calls = useCalls();
  const undo = { label: "Undo", onClick: calls("onClick") };
  const buttons: [string, () => void][] = [
    ["plain", () => toast("Something")],
    ["long", () => toast.error(LONG, { description: LONG, action: { ...undo, label: "Try it again now" } })],
    ["long line", () => toast.warning(LONG, { action: undo, duration: 7000 })],
    ["arabic", () => toast.success(ARABIC, { action: { ...undo, label: "تراجع" } })],
    ["element", () => toast.info("Own action", { action: <PlatformText>{ARABIC}</PlatformText> })],
    ["loading", () => toast.loading("Working")],
    ["from elsewhere", () => notice.success("Water logged", { action: undo })],
    ["dismiss all", () => toast.dismiss()],
  ];
  return (
    <>
      <Case name="kinds" className="flex-row flex-wrap gap-8">
        {KINDS.map((kind) => (
          <Button key={kind} variant="tonal" onPress={() => toast[kind](`This is ${kind}`)}>
            {kind}
          </Button>
        ))}
        {KINDS.map((kind) => (
          <Button key={kind} variant="tonal" onPress={() => toast[kind](`This is ${kind}`, { action: undo })}>
            {`${kind} undo`}
          </Button>
        ))}
      </Case>
      <Case name="others" className="flex-row flex-wrap gap-8">
        {buttons.map(([name, onPress]) => (
          <Button key={name} variant="tonal" onPress={onPress}>
            {name}
          </Button>
        ))}
      </Case>
    </>
  );
}
