import type { ReactNode } from "react";
import type { IconName } from "@/ui/icon-names";
import { GroupedListRow } from "@/ui/staff/grouped-list/GroupedListRow";
import { LibraryTile } from "@/ui/staff/lists/LibraryTile";
import { Text } from "@/ui/Text";

interface SectionRowProps {
  icon: IconName;
  label: string;
  /** The current value or state, in a few words. */
  summary?: string | null;
  /** A control in place of the summary. Leave out `onPress` then. */
  control?: ReactNode;
  onPress?: () => void;
}

/** A row that opens a client's page or a setting. */
export const SectionRow = ({ icon, label, summary, control, onPress }: SectionRowProps) => (
  <GroupedListRow
    leading={<LibraryTile icon={icon} />}
    title={label}
    trailing={
      control ??
      (summary ? (
        <Text numberOfLines={1} className="shrink text-14 text-m-muted">
          {summary}
        </Text>
      ) : undefined)
    }
    showChevron={onPress !== undefined}
    accessibilityLabel={summary ? `${label}, ${summary}` : label}
    onPress={onPress}
  />
);
