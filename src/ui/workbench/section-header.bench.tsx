import { IconButton } from "../IconButton";
import { SectionHeader } from "../SectionHeader";
import { Case, useCalls } from "./Case";

const LONG = "Everything that you have eaten and drunk since this morning";
const INFO = "A muscle needs two days or more until it can work as hard again.";

export default function SectionHeaderBench() {
  const calls = useCalls();
  const more = <IconButton n="ph-dots-three" accessibilityLabel="More" onPress={calls("onPress")} />;
  return (
    <>
      <Case name="title" className="gap-16">
        <SectionHeader title="Meals" />
        <SectionHeader title={LONG} />
      </Case>
      <Case name="info">
        <SectionHeader title="Recovery" info={INFO} />
      </Case>
      <Case name="all" className="gap-16">
        <SectionHeader
          title="Meals"
          info={LONG}
          meta="3 of 5"
          extra={more}
          actionLabel="Edit"
          onAction={calls("onAction")}
        />
        <SectionHeader
          title={LONG}
          info={LONG}
          meta="3 of 5"
          actionLabel="Edit"
          onAction={calls("onAction")}
        />
      </Case>
      <Case name="action without a handler">
        <SectionHeader title="Meals" actionLabel="Edit" extra={more} />
      </Case>
    </>
  );
}
